using System.Net.Http.Headers;

namespace Engine;

/// <summary>A web request that runs beside the game; ask it each step. Its answer is in memory or in a file.</summary>
public sealed class WebRequest : IDisposable
{
    static readonly HttpClient client = new() { Timeout = Timeout.InfiniteTimeSpan };

    const long MostInMemory = 16 << 20, MostInFile = 1 << 30;

    static int made;
    // Ends all requests together with the game that made them.
    static CancellationTokenSource game = new();

    static WebRequest() => Runtime.AtReset(() =>
    {
        game.Cancel();
        game = new();
    });

    readonly CancellationTokenSource cancel = CancellationTokenSource.CreateLinkedTokenSource(game.Token);
    long received, total;
    volatile bool isDone;

    public bool IsDone => isDone;
    public byte[]? Data { get; private set; }
    /// <summary>What went wrong: the network, or the server's answer.</summary>
    public string? Error { get; private set; }
    public ulong ReceivedBytes => (ulong)Interlocked.Read(ref received);
    public float Progress
    {
        get
        {
            if (isDone) return 1;
            return total > 0 ? Math.Min(1, (float)Interlocked.Read(ref received) / total) : 0;
        }
    }

    /// <param name="file">Written under another name first, so that what stands under this one is always whole. Empty: into memory.</param>
    public static WebRequest Get(string url, string file = "", float timeLimit = 0) =>
        new WebRequest().Start(url, () => new HttpRequestMessage(HttpMethod.Get, url), file, timeLimit);

    /// <param name="contentType">The whole header. The body is UTF-8 in any case.</param>
    public static WebRequest Post(string url, string body, string contentType = "application/json", float timeLimit = 0)
    {
        return new WebRequest().Start(url, Make, "", timeLimit);

        HttpRequestMessage Make() => new(HttpMethod.Post, url)
        {
            Content = new StringContent(body) { Headers = { ContentType = MediaTypeHeaderValue.Parse(contentType) } },
        };
    }

    WebRequest Start(string url, Func<HttpRequestMessage> make, string file, float timeLimit)
    {
        if (timeLimit > 0) cancel.CancelAfter(TimeSpan.FromSeconds(timeLimit));
        Beside.Run(url, async () =>
        {
            try
            {
                using var request = make();
                using var answer = await client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, cancel.Token);
                if (!answer.IsSuccessStatusCode) throw new HttpRequestException($"the server answers {(int)answer.StatusCode}");
                total = answer.Content.Headers.ContentLength ?? 0;
                if (file.Length > 0) await ReceiveFile(answer.Content, file);
                else
                {
                    using var memory = new MemoryStream();
                    await Receive(answer.Content, memory, MostInMemory);
                    Data = memory.ToArray();
                }
            }
            catch (Exception e) { Error = e.Message; }
            isDone = true;
        });
        return this;
    }

    async Task ReceiveFile(HttpContent answer, string file)
    {
        // A name of its own: an attempt that was given up may still be closing its file.
        string partial = $"{file}.{Interlocked.Increment(ref made)}.part";
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        try
        {
            await using (var to = File.Create(partial)) await Receive(answer, to, MostInFile);
            File.Move(partial, file, overwrite: true);
        }
        catch
        {
            File.Delete(partial);
            throw;
        }
    }

    async Task Receive(HttpContent answer, Stream to, long most)
    {
        await using var from = await answer.ReadAsStreamAsync(cancel.Token);
        var buffer = new byte[32 * 1024];
        for (int n; (n = await from.ReadAsync(buffer, cancel.Token)) > 0;)
        {
            if (received + n > most) throw new HttpRequestException("the answer is too long");
            await to.WriteAsync(buffer.AsMemory(0, n), cancel.Token);
            Interlocked.Add(ref received, n);
        }
        if (total > 0 && received != total) throw new HttpRequestException("the answer ended early");
    }

    public void Dispose()
    {
        cancel.Cancel();
        cancel.Dispose(); // else the game's own token would remember every request
    }
}
