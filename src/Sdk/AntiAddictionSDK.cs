/*
 * Checks a player's identity and age before the game starts, and limits when minors play.
 * RealNameAuth calls back at once in builds without the check; otherwise Init reads hosts and the
 * stored identity, and Realname runs Ask, which talks to the services over several frames. The
 * resulting StateCode starts the game, shows the bedtime tip or opens the form, whose button runs
 * Realname again. Failures leave their text in errorMsg for the form. Vault keeps an accepted name
 * and number encrypted, so that the next start can check without asking.
 */
using System.Collections;
using System.Globalization;
using System.Security.Cryptography;
using System.Text.Json;
using Engine;
using Engine.Platform;
using Framework;

namespace SDK;

/// <summary>How a check ended.</summary>
public enum StateCode { Neterror, Success, Paramerror, Jsonerror, IsChild }

/// <summary>
/// Builds that must know their players' age ask for name and identity number before the game starts; minors play on weekend evenings only.
/// Other builds go on at once.
/// </summary>
public sealed class AntiAddictionSDK : MonoSingleton<AntiAddictionSDK>
{
    const string UserId = "addUserId", Name = "idName", Card = "idcard", NoNetwork = "网络连接失败！", Failure = "系统错误";
    /// <summary>
    /// From age 18 on the hour doesn't matter. Evening is an hour of the local clock.
    /// </summary>
    const int Grown = 18, Evening = 20;

    /// <summary>Goes with every request.</summary>
    readonly Dictionary<string, string> clientInfo = [];
    string accountHost = "", timeHost = "";

    /// <summary>The device's clock says whether it is evening; no service is asked.</summary>
    public bool isLoaclTime;
    /// <summary>
    /// Replaced by the service's value in Ask; a reply without an age makes it 0, which counts as a
    /// minor.
    /// </summary>
    public int age = 16;
    public string userid = "", errorMsg = "";
    string idName = "", idcard = "";
    bool isInit, isAsking;

    /// <summary>Made once an installation.</summary>
    public static string GetAddtictionUserId()
    {
        string id = Preferences.GetText(UserId);
        if (id.Length > 0) return id;
        // Eight bytes become hex pairs joined by dashes, 23 characters in all.
        id = BitConverter.ToString(RandomNumberGenerator.GetBytes(8));
        Preferences.Set(UserId, id);
        return id;
    }

    internal void Init(BuildConfigSDK.BuildConfig build)
    {
        // Hosts and stored identity are read on the first call only; afterwards Ask keeps idName
        // and idcard current.
        if (isInit) return;
        isInit = true;
        (accountHost, timeHost) = (build.accountHost, build.timeHost);
        (clientInfo["game_id"], clientInfo["game_secret"]) = (build.game_id, build.game_secret);
        (idName, idcard) = (Vault.Read(Name), Vault.Read(Card));
    }

    /// <param name="callBack">The player may play.</param>
    public void RealNameAuth(string userid, Action callBack)
    {
        // Kept for the panel, which sends it along with the typed name and number.
        this.userid = userid;
        // A build without a config file gives null here and is let through like one with IsAntiAdd
        // off.
        if (GUtil.GetBuildConfig() is not { IsAntiAdd: true } build)
        {
            callBack();
            return;
        }
        Init(build);
        // With nothing stored, empty texts are sent all the same. Any outcome but Success and
        // IsChild, a network failure included, leads to the form.
        Realname(idName, idcard, userid, code =>
        {
            if (code == StateCode.Success) callBack();
            else if (code == StateCode.IsChild) SendToBed();
            else AskForName(callBack);
        });
    }

    /// <summary>The panel stays until an answer is right.</summary>
    void AskForName(Action callBack)
    {
        var panel = AntiAddictionUIMgr.GetInstance();
        panel.Init();
        // Runs at each press of the button, so a wrong entry or a lost connection can be tried
        // again on the same panel.
        panel.SendUserInfo = (name, card, id) => Realname(name ?? "", card ?? "", id, code =>
        {
            if (code == StateCode.IsChild) panel.IsOnChild();
            else if (code != StateCode.Success) panel.OnRealNameParamFail(errorMsg);
            else
            {
                // Removes the panel before the game goes on.
                panel.OnRealNameSueecess();
                callBack();
            }
        });
    }

    static void SendToBed()
    {
        // Init must come first, since it finds the panels that IsOnChild switches. When the timer
        // in Ask calls this, the form may be long gone, and GetInstance opens a new one.
        AntiAddictionUIMgr.GetInstance().Init();
        AntiAddictionUIMgr.GetInstance().IsOnChild();
    }

    /// <summary>One attempt at a time, with one answer.</summary>
    public void Realname(string idname, string idcard, string user_id, Action<StateCode> callBack)
    {
        // A press while a request is under way is dropped without calling its callBack; the
        // running attempt still answers.
        if (isAsking) return;
        isAsking = true;
        Run(Ask(idname, idcard, user_id, code =>
        {
            // Cleared before the callback, so that the callback itself may start the next attempt.
            isAsking = false;
            callBack(code);
        }));
    }

    /// <summary>
    /// Three requests in a row: the identity, then the age, then the time, which only a minor
    /// needs. Each path calls answer once. The lambdas put a reply into the locals, which are set
    /// by the time the coroutine goes on.
    /// </summary>
    IEnumerator Ask(string name, string card, string user, Action<StateCode> answer)
    {
        StateCode failure = StateCode.Success;
        JsonElement reply = default;
        yield return HttpPost(accountHost + "/zelto/notoken/realname/auth", [("idname", name), ("idcard", card), ("user_id", user)],
            (code, json) => (failure, reply) = (code, json));
        // The request itself went through but the service refused the data: a reply with code 3,
        // for example, becomes Paramerror with a message of its own.
        if (failure == StateCode.Success && Number(reply, "code") != 0) (failure, errorMsg) = (StateCode.Paramerror, "身份证信息错误！");
        if (failure != StateCode.Success)
        {
            answer(failure);
            yield break;
        }
        (idName, idcard) = (name, card);
        // Stored once the identity is accepted, before the age is known. If the next request
        // fails, the player needn't type it again at the next start.
        Vault.Write(Name, name);
        Vault.Write(Card, card);
        yield return HttpPost(accountHost + "/zelto/notoken/realname/auth/status", [("user_id", user)], (code, json) => (failure, reply) = (code, json));
        if (failure != StateCode.Success)
        {
            answer(failure);
            yield break;
        }
        // The age stands inside the "obj" member. TryGetProperty may be called because HttpPost
        // reports success only for a JSON object.
        age = reply.TryGetProperty("obj", out var info) ? (int)Number(info, "age") : 0;
        if (age >= Grown)
        {
            answer(StateCode.Success);
            yield break;
        }
        // The device's time is the fallback: it stays in use if the time service fails or sends an
        // unusable stamp.
        var now = Game.SyncSystem.LocalNow;
        if (!isLoaclTime)
            yield return HttpPost(timeHost + "/ravlo-sdk/api/v1/time", [], (code, json) =>
            {
                // The upper bound is the first millisecond of the year 10000, from which
                // FromUnixTimeMilliseconds throws.
                if (code == StateCode.Success && Number(json, "timestamp") is > 0 and < 253_402_300_800_000 and var stamp)
                    now = DateTimeOffset.FromUnixTimeMilliseconds(stamp).LocalDateTime;
            });
        bool isAllowed = ChildIsCanplay(now);
        answer(isAllowed ? StateCode.Success : StateCode.IsChild);
        // At 20:15:30 this waits 44 * 60 = 2640 seconds, until 20:59:30; from 20:59 on the delay
        // is 0. Unscaled, so that a paused or slowed game doesn't stretch the evening.
        if (isAllowed) Tasks.After((59 - now.Minute) * 60, SendToBed, this, unscaled: true); // when the evening's one hour ends
    }

    /// <summary>
    /// Friday to Sunday, from 20:00 to 20:59; at 21:00 the hour no longer matches.
    /// </summary>
    static bool ChildIsCanplay(DateTime now)
    {
        bool isWeekend = now.DayOfWeek is DayOfWeek.Friday or DayOfWeek.Saturday or DayOfWeek.Sunday;
        return isWeekend && now.Hour == Evening;
    }

    /// <summary>
    /// Takes the number from a JSON number or a text such as "17". A missing member, a fraction or
    /// a value that isn't an object gives 0.
    /// </summary>
    static long Number(JsonElement from, string member)
    {
        if (from.ValueKind != JsonValueKind.Object || !from.TryGetProperty(member, out var value)) return 0;
        return long.TryParse(value.ToString(), CultureInfo.InvariantCulture, out long number) ? number : 0;
    }

    /// <summary>
    /// Posts the client info and the given values as one JSON object, waits frame by frame, then
    /// answers exactly once. On a failure it also sets errorMsg, and the reply is of no use.
    /// </summary>
    IEnumerator HttpPost(string url, (string Key, string Value)[] values, Action<StateCode, JsonElement> answer)
    {
        // A copy, so that name and number don't stay in clientInfo and travel with later requests.
        // A value with the same key replaces the client's.
        var body = new Dictionary<string, string>(clientInfo);
        foreach (var (key, value) in values) body[key] = value;
        using var request = WebRequest.Post(url, Util.DictionaryToJson(body), "application/json; charset=utf-8", 30);
        while (!request.IsDone) yield return null;
        JsonElement reply = default;
        var code = StateCode.Success;
        if (request.Error != null) (code, errorMsg) = (StateCode.Neterror, NoNetwork);
        else if (request.Data is not { Length: > 0 }) (code, errorMsg) = (StateCode.Paramerror, Failure);
        else
            try
            {
                reply = JsonDocument.Parse(request.Data).RootElement;
                // Valid JSON such as [] or 5 is turned away too, because asking it for a member
                // would throw.
                if (reply.ValueKind != JsonValueKind.Object) (code, errorMsg) = (StateCode.Jsonerror, Failure);
            }
            catch (JsonException e)
            {
                (code, errorMsg) = (StateCode.Jsonerror, Failure);
                Log.Error("解析错误：" + e.Message);
            }
        // Outside the try block, so an exception from the receiver isn't taken for a parsing
        // error.
        answer(code, reply);
    }

    /// <summary>Keeps short texts in the preferences, readable only with a key that the user alone can read.</summary>
    static class Vault
    {
        // What is stored: a number used once, the seal that shows any change, then the text.
        const int KeySize = 32, NonceSize = 12, SealSize = 16, TextStart = NonceSize + SealSize;

        static string KeyFile => Path.Combine(Folders.User, "vault.key");

        static byte[] Key()
        {
            // A file of any length but 32 bytes is replaced by a new key. Texts sealed with the
            // old one can then no longer be opened, and Read returns "" for them.
            if (File.Exists(KeyFile) && File.ReadAllBytes(KeyFile) is { Length: KeySize } known) return known;
            var key = RandomNumberGenerator.GetBytes(KeySize);
            var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
            // The property throws on Windows, hence the check. Elsewhere the file gets its
            // permissions as it is created, not in a later step.
            if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
            using var file = new FileStream(KeyFile, options);
            file.Write(key);
            return key;
        }

        public static void Write(string name, string text)
        {
            var plain = Util.UTF8Encoding.GetBytes(text);
            // An 18-digit number takes 12 + 16 + 18 = 46 bytes, stored as 64 characters of Base64.
            // Read relies on the same layout.
            var sealedText = new byte[TextStart + plain.Length];
            // Drawn anew for each text: AES-GCM must not use a nonce twice with the same key.
            RandomNumberGenerator.Fill(sealedText.AsSpan(0, NonceSize));
            byte[] key;
            try { key = Key(); }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return; } // a full disk: he types it again
            using var aes = new AesGcm(key, SealSize);
            aes.Encrypt(sealedText.AsSpan(0, NonceSize), plain, sealedText.AsSpan(TextStart), sealedText.AsSpan(NonceSize, SealSize));
            Preferences.Set(name, Convert.ToBase64String(sealedText));
        }

        public static string Read(string name)
        {
            string stored = Preferences.GetText(name);
            if (stored.Length == 0) return "";
            try
            {
                var sealedText = Convert.FromBase64String(stored);
                // Fewer than 28 stored bytes give a negative length, and the OverflowException is
                // caught below.
                var plain = new byte[sealedText.Length - TextStart];
                using var aes = new AesGcm(Key(), SealSize);
                // Throws when the key or a stored byte has changed, which ends in "" as well.
                aes.Decrypt(sealedText.AsSpan(0, NonceSize), sealedText.AsSpan(TextStart), sealedText.AsSpan(NonceSize, SealSize), plain);
                return Util.UTF8Encoding.GetString(plain);
            }
            catch (FormatException) { return stored; } // from before there was a vault
            // He types it again.
            catch (Exception e) when (e is CryptographicException or OverflowException or IOException or UnauthorizedAccessException) { return ""; }
        }
    }
}
