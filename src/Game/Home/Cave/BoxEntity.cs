/*
 * Gives a box its model from the tables and turns the events of its animations into calls to the
 * cave. BoxCaveEntity creates it, places it and chooses its animations; the box answers with
 * effects and with news for the window. BoxRenderObject names the loaded object and gives it its
 * material.
 */
using System.Numerics;
using Engine;

namespace Game;

/// <summary>A treasure box. In the cave its animation tells the others when to act.</summary>
public class BoxEntity : AnimItemEntity
{
    const string Center = "xiangzi03";

    SceneObject? boxCenter;

    public BoxConfigItem? BoxConfig { get; }
    public override EEntityType EntityType => EEntityType.Box;

    public BoxEntity(int bid)
    {
        // An unknown id is logged and leaves BoxConfig null and the box without a model, so users
        // of BoxConfig must allow for null.
        BoxConfig = Global.ConfigManager.boxConfig.GetItem(bid);
        if (BoxConfig == null)
        {
            Log.Error("BoxEntity Initialize Failed ID: " + bid);
            return;
        }
        render.model = Global.ConfigManager.modelConfig.GetItem(BoxConfig.modelId);
        render.controller = render.model?.showController ?? "";
    }

    public override void OnResourceLoaded(EntityRenderObject? view)
    {
        base.OnResourceLoaded(view);
        // Looked up only now, since the part belongs to the loaded model.
        boxCenter = _renderObject?.Object.FindDeep(Center);
    }

    public override void OnDisappear()
    {
        base.OnDisappear();
        boxCenter = null;
    }

    public override void OnAnimationEvent(string eventName)
    {
        // Without a cave the events have no effect.
        if (Global.BattleManager.boxCaveEntity is not { } cave) return;
        switch (eventName)
        {
            case DefineAnimEvents.BoxingEnd: BoxCaveEntity.Tell(BoxCaveEventType.SpeedUpEnd); break;
            case DefineAnimEvents.BoxingEffect: cave.PlayerOpenBoxEffect(); break;
            case DefineAnimEvents.BoxingHitEffect: cave.PlayHitBoxEffect(); break;
            case DefineAnimEvents.BoxOpenEnd:
                // The window hears of the end before the box changes to its resting animation.
                cave.OnOpenBoxEnd();
                ForcePlayAnim(DefineAnimName.BoxIdle[1], false);
                break;
        }
    }

    /// <summary>
    /// Until the model is loaded, or if it lacks that part, the box's own position has to do.
    /// </summary>
    public Vector3 GetCenterPos() => boxCenter.Exists() ? boxCenter.Position : position;
}

public sealed class BoxRenderObject : AnimItemRenderObject
{
    public BoxEntity? BoxEntity { get; private set; }

    public override void Initialize()
    {
        base.Initialize();
        BoxEntity = owner as BoxEntity;
        if (BoxEntity == null) return;
        Object.Name = BoxEntity.entityId.ToString();
        // The material is created from the model's id, so a box without a model keeps what the
        // base class gave it.
        if (BoxEntity.render.model is { } model) SetMaterial(Global.MapObjectManager.CreateItemMaterial(model.id));
    }
}
