namespace Engine.Platform;

/// <summary>Where the program finds its content and keeps the player's files.</summary>
public static class Folders
{
    static string? shipped, user;

    /// <summary>Names the user's folder; set before anything is read.</summary>
    public static string ProgramName = "game";

    /// <summary>Read-only, shipped with the program; bundles are in its subfolder "data".</summary>
    public static string Shipped
    {
        get => shipped ??= Environment.GetEnvironmentVariable("GAME_CONTENT") ?? FindContent();
        set => shipped = value;
    }

    /// <summary>Beside the program; a program that still lies in its project finds what was built there.</summary>
    static string FindContent()
    {
        string beside = Path.Combine(AppContext.BaseDirectory, "content");
        if (Directory.Exists(beside)) return beside;
        for (string? folder = AppContext.BaseDirectory; folder != null; folder = Path.GetDirectoryName(folder))
        {
            string built = Path.Combine(folder, "build", "content");
            if (Directory.Exists(built)) return built;
        }
        return beside;
    }

    /// <summary>The user's own, outlives updates; made when missing.</summary>
    public static string User
    {
        get
        {
            if (user == null)
            {
                // Without "Create" a new account, which has no such folder yet, gets an empty path: the files would lie wherever the game
                // was started.
                user = Environment.GetEnvironmentVariable("GAME_USER_FOLDER") ?? Path.Combine(
                    Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), ProgramName);
                Directory.CreateDirectory(Path.Combine(user, "data"));
            }
            return user;
        }
        set
        {
            user = value;
            Directory.CreateDirectory(Path.Combine(value, "data"));
        }
    }
}
