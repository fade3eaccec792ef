/*
 * Sends POST and GET requests as coroutines and reports each result through a callback. The Post
 * methods and PostWebRequest turn their input into one body string and share Send; Request uses
 * CoRequestWebData, which also hands back the data. Nothing is retried or queued, so requests
 * started together run side by side and may end in any order.
 */
using System.Collections;
using System.Text.Json;
using Engine;

namespace Framework;

public delegate void DownloadCallback(bool success, byte[]? data, string content);

/// <summary>Posts small JSON documents and fetches data. Bodies never go to the log.</summary>
public sealed class WebRequestManager : Component, IManager
{
    const float TimeLimit = 30;

    public bool IsInitialized { get; private set; }
    public void Initialize() => IsInitialized = true;
    public void UnInitialize() => IsInitialized = false;
    public void OnAppFocus(bool focus, float time) { }

    /// <summary>Only a failure is told, with the same record.</summary>
    public void Post(string url, Dictionary<string, string> data, Action<Dictionary<string, string>>? failedCallback) =>
        Run(Send(url, Util.DictionaryToJson(data), ok => { if (!ok) failedCallback?.Invoke(data); }));

    /// <summary>
    /// Unlike the overload for a single record, this one reports success as well as failure.
    /// </summary>
    public void Post(string url, List<Dictionary<string, string>> dataList, Action<bool> callback) =>
        Run(Send(url, JsonSerializer.Serialize(dataList), callback));

    static IEnumerator Send(string url, string body, Action<bool> ended)
    {
        using var request = WebRequest.Post(url, body, timeLimit: TimeLimit);
        while (!request.IsDone) yield return null;
        if (request.Error != null) Log.Info("send error " + request.Error);
        ended(request.Error == null);
    }

    public void PostWebRequest(string url, string data)
    {
        // An empty url or body sends nothing, and the outcome is not reported to the caller.
        if (!string.IsNullOrEmpty(url) && !string.IsNullOrEmpty(data)) Run(Send(url, data, static _ => { }));
    }

    public void Request(string url, DownloadCallback? callback)
    {
        // Here the callback runs before Request returns; otherwise it comes from the coroutine.
        if (string.IsNullOrEmpty(url)) callback?.Invoke(false, null, "");
        else Run(CoRequestWebData(url, callback));
    }

    static IEnumerator CoRequestWebData(string url, DownloadCallback? callback)
    {
        using var request = WebRequest.Get(url, timeLimit: TimeLimit);
        // A second limit beside the request's own, in unscaled time so that it also runs out while
        // the game is paused.
        float start = Clock.UnscaledTime;
        while (!request.IsDone && Clock.UnscaledTime - start < TimeLimit) yield return null;
        if (!request.IsDone) Log.Error("request time out");
        else if (request.Error != null) Log.Error("request error " + request.Error);
        // An answer without data counts as a failure even when no error is set. The text is the
        // same bytes read as UTF-8.
        if (request is { IsDone: true, Error: null, Data: { } data }) callback?.Invoke(true, data, Util.UTF8Encoding.GetString(data));
        else callback?.Invoke(false, null, "");
    }
}
