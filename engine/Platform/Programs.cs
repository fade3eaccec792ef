using System.ComponentModel;
using System.Diagnostics;

namespace Engine.Platform;

/// <summary>Other programs, which a system may have or not.</summary>
static class Programs
{
    public static bool Start(ProcessStartInfo program)
    {
        try { Process.Start(program)?.Dispose(); }
        catch (Exception e) when (e is Win32Exception or IOException) // the latter when the folder in which the game was started has gone
        {
            Log.Info($"{program.FileName} does not start: {e.Message}");
            return false;
        }
        return true;
    }
}
