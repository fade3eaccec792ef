using System.Runtime.CompilerServices;
using Engine;

namespace Game;

public static class WindowClasses
{
    /// <summary>Windows and behaviour trees name their classes: these are found from the first use of the game on.</summary>
    [ModuleInitializer]
    public static void Register()
    {
        KnownTypes.Register(typeof(WindowClasses).Assembly);
        KnownTypes.Register(typeof(Framework.UIManager).Assembly);
    }
}
