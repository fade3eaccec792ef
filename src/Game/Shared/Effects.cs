using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>Shows effects by their row, whose offset, size and turn add to what is asked for. Nothing shows without the row.</summary>
public static class Effects
{
    /// <summary>Stays at its place.</summary>
    public static EffectItem? Show(int id, Vector3 at, float scale = 1, Quaternion? turn = null, int layer = DefineLayer.Effect)
    {
        if (Global.ConfigManager.effectConfig.GetItem(id) is not { } row || Global.EffectManager is not { } effects) return null;
        return Fit(effects.AddEffect(row.path, at + row.pos, layer), row, scale, turn, true);
    }

    /// <summary>Goes where the object goes. The parts of some effects have sizes of their own, which <paramref name="scalesParts"/> would overwrite.</summary>
    public static EffectItem? Follow(int id, SceneObject? target, Vector3 offset = default, float scale = 1, Quaternion? turn = null, bool scalesParts = true)
    {
        if (Global.ConfigManager.effectConfig.GetItem(id) is not { } row || Follow(row.path, target, offset + row.pos) is not { } effect) return null;
        return Fit(effect, row, scale, turn, scalesParts);
    }

    /// <summary>The same for an effect without a row.</summary>
    public static EffectItem? Follow(string path, SceneObject? target, Vector3 offset)
    {
        if (Global.EffectManager?.AddEffect(path, target, offset, DefineLayer.Effect) is not { } effect) return null;
        effect.SetUseYZero(false);
        effect.OnUpdate(); // what it throws out at once starts there, too
        return effect;
    }

    static EffectItem Fit(EffectItem effect, EffectConfigItem row, float scale, Quaternion? turn, bool scalesParts)
    {
        effect.SetScale(row.scale * scale, scalesParts);
        effect.SetRotation(turn is { } given ? given * row.rotation : row.rotation);
        return effect;
    }
}
