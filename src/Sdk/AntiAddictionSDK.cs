using System.Security.Cryptography;
using Engine.Platform;

namespace SDK;

/// <summary>Builds that must check a player's age do it here. This one need not.</summary>
public sealed class AntiAddictionSDK : MonoSingleton<AntiAddictionSDK>
{
    const string UserId = "addUserId";

    public string userid = "";

    /// <summary>Made once an installation.</summary>
    public static string GetAddtictionUserId()
    {
        string id = Preferences.GetText(UserId);
        if (id.Length > 0) return id;
        id = BitConverter.ToString(RandomNumberGenerator.GetBytes(8));
        Preferences.Set(UserId, id);
        return id;
    }

    /// <param name="callBack">The player may play.</param>
    public void RealNameAuth(string userid, Action callBack)
    {
        this.userid = userid;
        callBack();
    }
}
