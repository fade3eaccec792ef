/*
 * Starts the game if no other copy runs and its files can be stored. The exit code is 0 unless End
 * has shown a reason, which makes it 1.
 */
using Engine.Platform;
using Game;

Folders.ProgramName = "quartzbay";
try
{
    if (!SingleCopy.TryBecome()) return End("游戏已经开着啦，看看任务栏。\nQuartzbay is running already.");
}
catch (Exception e) when (e is IOException or UnauthorizedAccessException)
{
    return End($"游戏进度没有地方存：磁盘满了，或者文件夹不让写。\nQuartzbay finds no place for its files: {e.Message}");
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
