using System.Numerics;

namespace Game;

/// <summary>Effects of the home scenes, by their row.</summary>
public static class HomeEffects
{
    /// <summary>In a room of its own size: the effect keeps its height.</summary>
    public static void Show(int id, Vector3 at, float scale = 1)
    {
        if (Global.ConfigManager.effectConfig.GetItem(id) is not { } row) return;
        var effect = Global.EffectManager.AddEffect(row.path, at + row.pos, DefineLayer.Effect);
        effect.SetScale(row.scale * scale);
        effect.SetRotation(row.rotation);
        effect.SetUseYZero(false);
    }
}
