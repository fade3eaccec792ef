/*
 * Makes the model rows of cars, then of soldiers, all through Model, so that Row.Sheet finds the
 * same columns in each; other tables refer to them by the numbers worked out here.
 */
using System.Numerics;
using Game;

namespace ContentBuilder.Design;

/// <summary>Cars in their three stages of damage, and soldiers. All other models stand in ModelConfig.csv.</summary>
static class ModelConfig
{
    /// <summary>
    /// Carried as Amount by the sleeper's bubble buff; no row is made for it here.
    /// </summary>
    public const int Bubble = 3302;
    const string Marked = "data/textures/plain/white.png";

    /// <summary>
    /// Car 12 in stage 3 is 1123. Car ids must stay below 100: car 100 in stage 1 would be 2001,
    /// the number of soldier 1.
    /// </summary>
    public static int Car(int id, int stage) => 1000 + id * 10 + stage;
    /// <summary>
    /// SoldierConfig fills its model column through this too, which keeps both tables in step.
    /// </summary>
    public static int Soldier(int id) => 2000 + id;

    public static IEnumerable<string[]> Rows => Row.Sheet(CarModels.Concat(SoldierModels));

    static IEnumerable<Row> CarModels =>
        from car in Cars.All
        from stage in Enumerable.Range(1, 3)
        select Model(Car(car.Id, stage), $"cars/{car.Model}_{stage}", "car-battle", "car-show", Vector3.Zero, Vector3.Zero);

    /// <summary>
    /// Remote and Kid share one battle controller; other types need one named after their model.
    /// </summary>
    static IEnumerable<Row> SoldierModels =>
        from soldier in Soldiers.All
        let battle = soldier.Type is ESoldierType.Remote or ESoldierType.Kid ? "soldier-battle" : $"soldier-{soldier.Model}"
        select Model(Soldier(soldier.Id), $"soldiers/{soldier.Model}", battle, "soldier-show", new(0, 0.5f, 0), new(0.6f, 1, 0.6f));

    static Row Model(int id, string name, string battle, string show, Vector3 center, Vector3 size) => new()
    {
        ["id"] = id,
        ["resource"] = $"data/models/{name}.prefab",
        ["mask"] = Marked,
        ["battleController"] = $"data/animations/{battle}.controller",
        ["showController"] = $"data/animations/{show}.controller",
        ["colliderCenter"] = center,
        ["colliderSize"] = size,
    };
}
