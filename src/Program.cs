using Engine.Platform;
using Game;

Folders.ProgramName = "quartzbay";
try
{
    if (!SingleCopy.TryBecome())
    {
        Console.Error.WriteLine("Quartzbay is running already.");
        return 1;
    }
}
catch (Exception e) when (e is IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine($"Quartzbay finds no place for its files: {e.Message}");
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
