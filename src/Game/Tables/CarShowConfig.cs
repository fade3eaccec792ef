using System.Numerics;

namespace Game;

public sealed class CarShowConfig(string path = "data/configs/carshowconfig.bytes") : Table<CarShowConfigItem>(path);

public sealed class CarShowConfigItem : ConfigItem
{
    // id: show id (car's showId)
    [Link<ModelConfig>] public int carShowModel; // show car's own object in home scene
    public float fixTime; // not read
    public List<float> fixTimeStep = []; // not read
    public float scale; // local scale of show car in home scene
    public float carModelScale; // scale of car model under its parent
    public float onUIScale; // scale in workshop car list cell
    public Vector3 onUIPos; // position there
    public Vector3 onUIRotation; // Euler degrees there
    public float onUISelectScale; // scale of selected car and cup-road reward
    public Vector3 onUISelectPos; // position there
    public Vector3 onUISelectRotation; // Euler degrees there
    public float onUIDetailScale; // scale in detail windows and trial offer
    public Vector3 onUIDetailPos; // position there
    public Vector3 onUIDetailRotation; // Euler degrees there
    public List<string> extraModelPoint = []; // child point names on the car model, any depth
    [Link<ModelConfig>] public List<int> extraModelId = []; // extra models paired by index; below 1 = none

    protected override void Columns(IColumns c)
    {
        c.Add(ref carShowModel); c.Add(ref fixTime); c.Add(ref fixTimeStep); c.Add(ref scale); c.Add(ref carModelScale);
        c.Add(ref onUIScale); c.Add(ref onUIPos); c.Add(ref onUIRotation); c.Add(ref onUISelectScale); c.Add(ref onUISelectPos);
        c.Add(ref onUISelectRotation); c.Add(ref onUIDetailScale); c.Add(ref onUIDetailPos); c.Add(ref onUIDetailRotation);
        c.Add(ref extraModelPoint); c.Add(ref extraModelId);
    }
}
