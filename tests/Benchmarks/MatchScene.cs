/*
 * Builds a crowded scene from the shipped models and moves it on by one step at a time, as a load
 * to be measured. The constructor places everything and remembers the cars' bodies and the
 * bullets; Step shifts these and then runs the engine. Load keeps each prefab after its first
 * reading, so later copies cost only their instantiation. Chance comes from a fixed seed, so the
 * order of the calls that draw from it decides where things stand.
 */
using System.Numerics;
using Engine;
using Engine.Platform;
using Engine.Ui;

namespace Benchmarks;

/// <summary>
/// As busy as a full match: 12 cars, 60 soldiers, 100 props, 200 bullets with their contacts, smoke, fire and 2 windows, over an arena of
/// 80 x 80 units.
/// </summary>
sealed class MatchScene
{
    /// <summary>
    /// The arena reaches from -40 to 40 on both axes, with its middle at the origin.
    /// </summary>
    const float Half = 40;
    /// <summary>
    /// These names are parts of model paths, so each needs a bundle of that name. They are taken in
    /// turn and start again at the end of the list.
    /// </summary>
    static readonly string[] cars = ["normal", "outfire", "fix", "raid", "rocket", "bat", "roller", "cyber", "banana", "watermelon"];
    static readonly string[] soldiers = ["remote", "fix", "kid", "boss", "girl", "guard", "robot", "swordman", "fancier", "dog", "cat", "sleep"];
    static readonly string[] props = ["crate", "barrel", "tyres", "palm", "barrier"];
    static readonly string[] teams = ["#FF4D4D", "#3D8BFF", "#FFC928", "#A05CFF", "#FF9838", "#2BD6CB", "#FF6FB8", "#F4F1FF"];

    /// <summary>
    /// The fixed seed gives the same scene in each run, which keeps measurements comparable. One
    /// more draw anywhere shifts all places after it.
    /// </summary>
    readonly Random random = new(5);
    readonly List<Body> moving = [];
    readonly List<SceneObject> bullets = [];

    /// <summary>Hears of every contact, as the game does.</summary>
    sealed class Ear : Component
    {
        public int Heard;
        protected internal override void CollisionEntered(in Contact contact) => Heard++;
        protected internal override void TriggerEntered(Collider other) => Heard++;
        protected internal override void TriggerStayed(Collider other) => Heard++;
    }

    public readonly Camera Camera;

    /// <param name="isBare">Without windows, smoke and fire: what the scene alone costs.</param>
    public MatchScene(bool isBare = false)
    {
        new SceneObject("sun") { Forward = new(.55f, -1.15f, .45f) }.AddComponent<Light>();
        Camera = new SceneObject("camera") { Position = new(0, 20, -20), Euler = new(46.1f, 0, 0) }.AddComponent<Camera>();
        Camera.FieldOfView = 38.3f;
        (Camera.Near, Camera.Far) = (2, 120);
        var ground = new SceneObject("ground").AddComponent<MeshRenderer>();
        ground.Mesh = Lawn();
        ground.Material = new Material();

        for (int i = 0; i < 12; i++) AddCar(i, isBare);
        // 100 props of 5 sorts are 20 of each. They are solid and get no Body here.
        for (int i = 0; i < 100; i++)
        {
            var prop = Load("models/props/" + props[i % props.Length]);
            prop.Position = Somewhere();
            prop.Euler = new(0, random.Next(360), 0);
            AddBox(prop, new(1, 1, 1), trigger: false);
        }
        // Bullets fly one unit above the ground and are triggers, so they report what they meet
        // without being stopped by it.
        for (int i = 0; i < 200; i++)
        {
            var bullet = Load("models/bullets/ball");
            (bullet.Position, bullet.Euler) = (Somewhere() + Vector3.UnitY, new(0, random.Next(360), 0));
            AddBox(bullet, new(.4f, .4f, .4f), trigger: true);
            bullets.Add(bullet);
        }
        // Leaves before the windows; smoke and fire were already left out in AddCar.
        if (isBare) return;
        Bundle.Open(Path.Combine(Folders.Shipped, "data", "atlas-ui.png.bundle"));
        for (int i = 0; i < 2; i++)
        {
            var canvas = new SceneObject("canvas").AddComponent<Canvas>();
            Read<Prefab>("ui-ui_showroom.prefab").Instantiate(canvas.Object);
            // The second one waits behind the first, as it does in a match.
            if (i == 1) canvas.Object.GetComponentInChildren<CanvasGroup>()?.Alpha = 0;
        }
    }

    /// <summary>
    /// Static, so a second scene in the same process finds the prefabs already read.
    /// </summary>
    static readonly Dictionary<string, Prefab> prefabs = [];

    /// <summary>
    /// Throws if the main asset of the bundle is of another type than asked for.
    /// </summary>
    static T Read<T>(string asset) => (T)Bundle.Open(Path.Combine(Folders.Shipped, "data", asset + ".bundle")).Main!;

    /// <summary>
    /// Slashes become dashes in the file name: "models/cars/bat_1" is read from
    /// "models-cars-bat_1.prefab.bundle" in the data folder. Each call gives a new copy.
    /// </summary>
    public static SceneObject Load(string path)
    {
        if (!prefabs.TryGetValue(path, out var prefab)) prefabs[path] = prefab = Read<Prefab>(path.Replace('/', '-') + ".prefab");
        return prefab.Instantiate();
    }

    /// <summary>
    /// Asks the loaded assets first and reads the bundle only if they have no such set.
    /// </summary>
    static AnimationSet States(string name) =>
        Assets.Find<AnimationSet>($"data/animations/{name}.controller") ?? Read<AnimationSet>($"animations-{name}.controller");

    /// <summary>
    /// NextSingle gives 0 up to but not including 1, so each coordinate is from -40 to just below
    /// 40. It draws twice, first for x.
    /// </summary>
    Vector3 Somewhere() => new((random.NextSingle() - .5f) * 2 * Half, 0, (random.NextSingle() - .5f) * 2 * Half);

    void AddCar(int number, bool isBare)
    {
        // One material for the car and its five soldiers. There are 8 colours for 12 cars, so car
        // 8 has that of car 0.
        var team = new Material();
        team.SetColor("_MaskColor", Color.Parse(teams[number % teams.Length]));
        var car = Load($"models/cars/{cars[number % cars.Length]}_1");
        // The first ones stand in the picture, as they do when it matters.
        car.Position = number < 7 ? new((number % 3 - 1) * 5.5f, 0, number / 3 * 6 - 5) : Somewhere();
        car.Euler = new(0, number * 67, 0);
        car.GetComponent<ModelRenderer>()!.Material = team;
        car.GetComponent<Animator>()!.Set = States("car-battle");
        AddBox(car, new(1.9f, 1.4f, 3), trigger: false);
        // A heavy body that neither falls nor tips over; Step turns and moves the car by setting
        // its place directly.
        var body = car.AddComponent<Body>();
        (body.Mass, body.UsesGravity, body.FreezeY, body.FreezesRotation) = (1500, false, true, true);
        moving.Add(body);
        if (!isBare) Load("effects/car_smoke").SetParent(car, keepWorldPlace: false);
        // Every second car burns: 6 of the 12.
        if (!isBare && number % 2 == 0) Load("effects/car_fire").SetParent(car, keepWorldPlace: false);
        for (int i = 0; i < 5; i++)
        {
            // Goes on in the list where the previous car stopped: car 2 begins at 10 and gets cat,
            // sleep, remote, fix and kid.
            var soldier = Load("models/soldiers/" + soldiers[(number * 5 + i) % soldiers.Length]);
            soldier.GetComponent<ModelRenderer>()!.Material = team;
            soldier.GetComponent<Animator>()!.Set = States("soldier-battle");
            AddBox(soldier, new(.5f, 1, .5f), trigger: true);
            // A model may have fewer than five seats. Who finds none runs near the car instead, so
            // there are 60 soldiers in any case.
            if (car.FindDeep($"seat_{i + 1}") is { } seat)
            {
                soldier.SetParent(seat, keepWorldPlace: false);
                soldier.GetComponent<Animator>()!.Play("idle2");
            }
            else
            {
                soldier.Position = car.Position + new Vector3(random.NextSingle() * 4 - 2, 0, 2.5f);
                soldier.GetComponent<Animator>()!.Play("run");
            }
        }
    }

    /// <summary>
    /// The centre is raised by half the height, so the box stands on the object's origin instead of
    /// reaching into the ground. Each box gets an Ear to hear its contacts.
    /// </summary>
    static void AddBox(SceneObject o, Vector3 size, bool trigger)
    {
        var box = o.AddComponent<BoxCollider>();
        (box.Size, box.Center, box.IsTrigger) = (size, new(0, size.Y / 2, 0), trigger);
        o.AddComponent<Ear>();
    }

    /// <summary>
    /// Everything is moved before the engine runs, so that its step already deals with the new
    /// places.
    /// </summary>
    public void Step()
    {
        for (int i = 0; i < moving.Count; i++)
        {
            var car = moving[i].Object;
            // Half a degree and 0.01 units a step: a full circle takes 720 steps and is 7.2 units
            // long, so the cars stay about where they were put.
            car.Euler = new(0, car.Euler.Y + 0.5f, 0);
            car.Position += car.Forward * 0.01f;
        }
        for (int i = 0; i < bullets.Count; i++)
        {
            var at = bullets[i].Position + (bullets[i].Forward * 0.2f);
            // Who leaves on one side comes in on the other: 40.1 becomes -39.9. So all 200 bullets
            // stay in the arena however long it runs.
            bullets[i].Position = new(Wrap(at.X), at.Y, Wrap(at.Z));
        }
        Runtime.Step();

        static float Wrap(float x) => x > Half ? x - (2 * Half) : x < -Half ? x + (2 * Half) : x;
    }

    /// <summary>
    /// A chessboard of 40 x 40 squares, each 2 units wide: 6400 corners and 9600 indices.
    /// </summary>
    static Mesh Lawn()
    {
        const int side = 40;
        const float size = Half * 2 / side;
        var mesh = new Mesh { Vertices = new Vector3[side * side * 4], Colors = new Color[side * side * 4], Triangles = new int[side * side * 6] };
        Color light = Color.Parse("#A5E06A"), dark = Color.Parse("#98D85C");
        for (int i = 0; i < side * side; i++)
        {
            // The column is i % side and the row i / side: square 41 is in column 1 and row 1,
            // with its first corner at (-38, -38).
            float x = i % side * size - Half, z = i / side * size - Half;
            Vector3[] square = [new(x, 0, z), new(x, 0, z + size), new(x + size, 0, z + size), new(x + size, 0, z)];
            square.CopyTo(mesh.Vertices, i * 4);
            // Each square has four corners of its own, so its colour is even; shared corners would
            // blend light into dark.
            for (int k = 0; k < 4; k++) mesh.Colors[i * 4 + k] = (i % side + i / side) % 2 == 0 ? light : dark;
            // Two triangles with the same sense of rotation; the other order would turn their
            // faces downwards.
            ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
            for (int k = 0; k < 6; k++) mesh.Triangles[i * 6 + k] = i * 4 + corners[k];
        }
        return mesh;
    }
}
