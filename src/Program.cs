using Engine.Platform;
using Game;

Folders.ProgramName = "quartzbay";
try
{
    if (!SingleCopy.TryBecome()) return End("Quartzbay is running already.");
}
catch (Exception e) when (e is IOException or UnauthorizedAccessException)
{
    return End($"Quartzbay finds no place for its files: {e.Message}");
}
GameWindow.Open("Quartzbay");
if (GameWindow.IsOpen)
{
    Launcher.OpenFirstScene();
    GameWindow.Run();
}
return GameWindow.Failure == null ? 0 : End(GameWindow.Failure);

static int End(string reason)
{
    Notice.Show(reason);
    return 1;
}
