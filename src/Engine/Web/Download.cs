/*
 * Streams the body of a web reply to a file without holding it whole in memory. ToFile waits for
 * the headers only, then hands Copy to Files.Replace inside Task.Run, because Copy reads and
 * writes synchronously. Both share one silence timer, which every piece that arrives restarts, so
 * a download may take any time while bytes keep coming.
 */
namespace Quorrin.Engine;

/// <summary>Brings big files from a server straight to the disk.</summary>
public static class Download
{
    private const long MostBytes = 4L << 30;

    private static readonly TimeSpan s_longestSilence = TimeSpan.FromSeconds(30);

    /// <summary>
    /// Reports from 0 to 1 on the calling thread's side. The file appears when it is complete; a failure throws an
    /// <see cref="IOException"/>.
    /// </summary>
    public static async Task ToFile(string address, string path, IProgress<float>? progress = null, CancellationToken token = default)
    {
        using var silence = CancellationTokenSource.CreateLinkedTokenSource(token);
        silence.CancelAfter(s_longestSilence);
        try
        {
            using var reply = await HttpRequest.Client.GetAsync(address, HttpCompletionOption.ResponseHeadersRead, silence.Token);
            // Nothing else ends a read that waits.
            using var hangUp = silence.Token.Register(reply.Dispose);
            reply.EnsureSuccessStatusCode();
            // 0 stands for an unknown length; Copy then reports no progress and can't tell whether
            // the body is whole.
            var length = reply.Content.Headers.ContentLength ?? 0;
            await using var source = await reply.Content.ReadAsStreamAsync(token);
            await Task.Run(() => Files.Replace(path, target => Copy(source, target, length, progress, silence)), token);
        }
        catch (Exception error) when (silence.IsCancellationRequested && !token.IsCancellationRequested)
        {
            // Reached when the silence timer ran out; a cancel by the caller is kept out by the
            // filter.
            throw new IOException($"'{address}' can't be downloaded: the server has stopped answering.", error);
        }
        catch (HttpRequestException error)
        {
            throw new IOException($"'{address}' can't be downloaded: {error.Message}", error);
        }
    }

    private static void Copy(Stream source, Stream target, long length, IProgress<float>? progress, CancellationTokenSource silence)
    {
        var piece = new byte[1 << 16];
        long done = 0;
        for (int count; (count = source.Read(piece)) > 0;)
        {
            silence.Token.ThrowIfCancellationRequested();
            silence.CancelAfter(s_longestSilence);
            target.Write(piece, 0, count);
            done += count;
            // Counted here because the announced length may be missing. 4L << 30 is 4,294,967,296
            // bytes, and exactly that many still pass.
            if (done > MostBytes) throw new IOException("The file is longer than 4 GB.");
            if (progress != null && length > 0) progress.Report(Math.Min(1f, (float)done / length));
        }

        if (length > 0 && done < length) throw new IOException($"The connection broke after {done} of {length} bytes.");
    }
}
