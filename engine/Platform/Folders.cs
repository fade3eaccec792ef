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
        get => shipped ??= Environment.GetEnvironmentVariable("GAME_CONTENT") ?? Path.Combine(AppContext.BaseDirectory, "content");
        set => shipped = value;
    }

    /// <summary>The user's own, outlives updates; made when missing.</summary>
    public static string User
    {
        get
        {
            if (user == null)
            {
                user = Environment.GetEnvironmentVariable("GAME_USER_FOLDER") ??
                    // Without "Create" a new account, which has no such folder yet, gets an empty path: the files would lie wherever the game was started.
                    Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), ProgramName);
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
