using Engine.Platform;
using Game;

Folders.ProgramName = "quartzbay";
if (!SingleCopy.TryBecome())
{
    Console.Error.WriteLine("Quartzbay is running already.");
    return 1;
}
GameWindow.Open("Quartzbay");
if (GameWindow.IsOpen)
{
    Launcher.OpenFirstScene();
    GameWindow.Run();
}
if (GameWindow.Failure == null) return 0;
Console.Error.WriteLine(GameWindow.Failure);
return 1;
