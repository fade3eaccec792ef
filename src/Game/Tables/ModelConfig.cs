using System.Numerics;

namespace Game;

public sealed class ModelConfig(string path = "data/configs/modelconfig.bytes") : Table<ModelConfigItem>(path);

public sealed class ModelConfigItem : ConfigItem
{
    // id: model id
    public string resource = ""; // asset path of model or scene; blank loads nothing
    public string texture = ""; // main texture path; blank keeps own; "_alpha" in path = transparent material
    public string mask = ""; // tint mask path for soldier, pet, weapon; blank none
    public Vector3 colliderCenter; // collider box centre (soldier, pet, car equipment)
    public Vector3 colliderSize; // collider box size
    public string battleController = ""; // battle animator controller path; blank keeps model's own
    public string showController = ""; // home/window animator controller path; may be blank

    protected override void Columns(IColumns c)
    {
        c.Add(ref resource); c.Add(ref texture); c.Add(ref mask); c.Add(ref colliderCenter); c.Add(ref colliderSize);
        c.Add(ref battleController); c.Add(ref showController);
    }
}
