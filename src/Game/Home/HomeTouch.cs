using System.Numerics;
using Engine;
using Engine.Platform;
using Engine.Ui;

namespace Game;

/// <summary>People of the home scenes react when they are touched.</summary>
public static class HomeTouch
{
    const float Reach = 0.06f, Waist = 0.8f;
    const int FirstHop = 5017, Hops = 6;

    /// <summary>Who stands there, if anybody.</summary>
    /// <param name="reach">As a part of the screen's height.</param>
    public static T? Find<T>(IEnumerable<T> people, Vector2 screenPoint, float reach = Reach) where T : BaseEntity
    {
        if (Camera.Main is not { } camera) return null;
        var nearest = people.Where(static person => person.RenderObject is { } view && view.Object.Layer != DefineLayer.Hidden).MinBy(Distance);
        return nearest != null && Distance(nearest) < reach ? nearest : null;

        float Distance(T person)
        {
            var seen = camera.WorldToScreen(person.RenderObject!.Object.Position + new Vector3(0, Waist, 0));
            return Vector2.Distance(new(seen.X, seen.Y), screenPoint) / Screen.Height;
        }
    }

    /// <summary>In the side rooms whoever is touched gives way like jelly, and says something if he has a voice.</summary>
    public static void Check(IEnumerable<PlayerBaseEntity> people, int voice = 0, float reach = Reach)
    {
        if (!UiInput.WentDown || UiInput.Under != null || Find(people, UiInput.PointerPosition, reach) is not { } person) return;
        int own = voice != 0 ? voice : person.config!.showAudioId;
        Global.PlayAudio(own != 0 ? own : FirstHop + GameRandom.Range(0, Hops), false, null);
        var view = person.RenderObject!.Object;
        Tween.StopAll(view);
        Tween.Run(view, 0.7f, t =>
        {
            float bend = 0.35f * MathF.Sin(t * 4 * MathF.PI) * (1 - t);
            view.LocalScale = person.localScale * new Vector3(1 + bend / 2, 1 - bend, 1 + bend / 2);
        }).Ease(Ease.Linear);
    }
}
