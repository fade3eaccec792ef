using System.Collections;
using BuildConfigSDK;
using Engine;

namespace Framework;

public delegate void DownloadProgressHandler(float progress, ulong downloadedLength);
public delegate void DownloadCompleteHandler(bool success, string dstPath, byte[]? data, string? content);

/// <summary>
/// Downloads into memory or into a file: five at a time, up to five attempts each, given up after 30 seconds without progress. Only from safe
/// addresses.
/// </summary>
public sealed class HttpManager : Component, IManager
{
    const int DOWNLOAD_TASK_MAX = 5;

    sealed class DownloadTask(string url, string dstPath, DownloadProgressHandler? onProgress, DownloadCompleteHandler? onComplete)
    {
        const float REQUEST_TIMEOUT = 30;
        const int TRY_COUNT_MAX = 5;

        int tryCount;

        /// <summary>One attempt; tells the caller only of success or of the last failure.</summary>
        public IEnumerator CoStartDownload(Action<bool, DownloadTask> ended)
        {
            tryCount++;
            ulong lastProgress = 0;
            float modifyTime = Clock.UnscaledTime;
            using var request = WebRequest.Get(url, dstPath);
            while (!request.IsDone)
            {
                if (request.ReceivedBytes != lastProgress) (lastProgress, modifyTime) = (request.ReceivedBytes, Clock.UnscaledTime);
                if (Clock.UnscaledTime - modifyTime > REQUEST_TIMEOUT) break;
                onProgress?.Invoke(request.Progress, request.ReceivedBytes);
                yield return null;
            }
            bool success = request is { IsDone: true, Error: null }, isFinal = success || tryCount >= TRY_COUNT_MAX;
            // First the queue: a caller that fails must not hold it up.
            ended(isFinal, this);
            var data = success ? request.Data : null;
            if (isFinal) onComplete?.Invoke(success, dstPath, data, data == null ? null : Util.UTF8Encoding.GetString(data));
        }
    }

    readonly Queue<DownloadTask> waitingTaskQueue = new(5);
    int currentDownloadCount;

    public bool IsInitialized { get; private set; }
    public void Initialize() => IsInitialized = true;
    public void UnInitialize() => IsInitialized = false;
    public void OnAppFocus(bool focus, float time) { }

    /// <param name="dstPath">Empty: into memory.</param>
    public void Download(string url, string dstPath, DownloadProgressHandler? onProgress, DownloadCompleteHandler? onComplete)
    {
        if (string.IsNullOrEmpty(url) || !BuildConfig.IsSafe(url))
        {
            Log.Error(string.IsNullOrEmpty(url) ? "Download: The url is empty" : $"{url}: only https addresses are asked");
            onComplete?.Invoke(false, dstPath, null, null);
            return;
        }
        waitingTaskQueue.Enqueue(new DownloadTask(url, dstPath, onProgress, onComplete));
        StartDownload();
    }

    public void Request(string url, DownloadCompleteHandler? onComplete) => Download(url, "", null, onComplete);

    void StartDownload()
    {
        if (currentDownloadCount >= DOWNLOAD_TASK_MAX || !waitingTaskQueue.TryDequeue(out var task)) return;
        currentDownloadCount++;
        Run(task.CoStartDownload(CompleteDownload));
    }

    /// <summary>The next attempt keeps its place among those that run.</summary>
    void CompleteDownload(bool isFinal, DownloadTask task)
    {
        if (!isFinal)
        {
            Tasks.AfterFrames(1, () => Run(task.CoStartDownload(CompleteDownload)), this);
            return;
        }
        currentDownloadCount--;
        StartDownload();
    }
}
