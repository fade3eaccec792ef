using System.Numerics;
using System.Xml.Linq;
using Engine.Platform;
using Engine.Ui;

namespace Engine.Tests.Ui;

/// <summary>A canvas of exactly the design's size, so that a window pixel is a unit.</summary>
public abstract class UiTest : EngineTest
{
    protected SceneObject Root { get; }

    protected UiTest()
    {
        (Screen.Width, Screen.Height) = (1080, 1920);
        Root = new SceneObject("canvas");
        Root.AddComponent<Canvas>();
    }

    protected SceneObject Show(string xml) => WindowImporter.Build(XElement.Parse(xml), "window").Copy(Root);

    /// <summary>A window that holds just one element.</summary>
    protected T Show<T>(string element) where T : Component => Show($"<window>{element}</window>").GetComponentInChildren<T>()!;

    protected static Vector2 PlaceOf(SceneObject o) => Canvas.All[0].WorldToScreen(o.Position);

    protected static void Tap(SceneObject o) => Tap(PlaceOf(o));

    protected static void Tap(Vector2 at)
    {
        UiInput.Press(at);
        Runtime.Step();
        UiInput.Release(at);
        Runtime.Step();
    }
}
