using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>A message box of Windows, where programs with a window have no console.</summary>
public static partial class Notice
{
    [LibraryImport("user32", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBoxW(nint owner, string text, string title, uint kind);

    public static void Show(string text)
    {
        const uint warning = 0x30;
        _ = MessageBoxW(0, text, Folders.ProgramName, warning);
    }
}
