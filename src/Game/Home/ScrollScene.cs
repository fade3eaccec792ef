using System.Numerics;
using Engine;

namespace Game;

/// <summary>
/// An endless strip of scenery: what the viewer has passed comes again at the far end. Its children are "Scene1", "Scene2"…, each as long as
/// its "Plane".
/// </summary>
public sealed class ScrollScene : Component
{
    readonly record struct SceneCell(SceneObject Root, Vector3 Scale);

    readonly Queue<SceneCell> scenes = [];
    SceneCell currentScene, nextScene;
    bool initialized;

    protected override void Created()
    {
        for (int i = 1; i <= Object.ChildCount; i++)
            if (Object.Find("Scene" + i) is { } root) scenes.Enqueue(new(root, root.Find("Plane")?.LocalScale ?? Vector3.One));
        if (scenes.Count < 2) return;
        currentScene = Appear(Vector3.Zero);
        nextScene = Appear(Beyond());
        initialized = true;
    }

    SceneCell Appear(Vector3 place)
    {
        var cell = scenes.Dequeue();
        cell.Root.SetActive(true);
        cell.Root.LocalPosition = place;
        return cell;
    }

    /// <summary>Where the next one joins the present one.</summary>
    Vector3 Beyond() => currentScene.Root.Position - new Vector3(0, 0, (scenes.Peek().Scale.Z + currentScene.Scale.Z) / 2);

    public void UpdatePosition(Vector3 position)
    {
        if (!initialized || position.Z >= nextScene.Root.LocalPosition.Z) return;
        currentScene.Root.SetActive(false);
        scenes.Enqueue(currentScene);
        currentScene = nextScene;
        nextScene = Appear(Beyond());
    }
}
