using System.Runtime.CompilerServices;
using Engine;

namespace Game;

static class WindowClasses
{
    /// <summary>Windows and behaviour trees name their classes: these are found from the first use of the game on.</summary>
    [ModuleInitializer]
    internal static void Register() => KnownTypes.Register(typeof(WindowClasses).Assembly);
}
