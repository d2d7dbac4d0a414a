namespace Quorrin.Engine;

/// <summary>Brings big files from a server straight to the disk.</summary>
public static class Download
{
    private const long MostBytes = 4L << 30;

    /// <summary>
    /// Reports from 0 to 1 on the calling thread's side. The file appears when it is complete; a failure throws an <see cref="IOException"/>.
    /// </summary>
    public static async Task ToFile(string address, string path, IProgress<float>? progress = null, CancellationToken token = default)
    {
        try
        {
            using var reply = await HttpRequest.Client.GetAsync(address, HttpCompletionOption.ResponseHeadersRead, token);
            reply.EnsureSuccessStatusCode();
            var length = reply.Content.Headers.ContentLength ?? 0;
            await using var source = await reply.Content.ReadAsStreamAsync(token);
            await Task.Run(() => Files.Replace(path, target => Copy(source, target, length, progress, token)), token);
        }
        catch (HttpRequestException error)
        {
            throw new IOException($"'{address}' can't be downloaded: {error.Message}", error);
        }
    }

    private static void Copy(Stream source, Stream target, long length, IProgress<float>? progress, CancellationToken token)
    {
        var piece = new byte[1 << 16];
        long done = 0;
        for (int count; (count = source.Read(piece)) > 0;)
        {
            token.ThrowIfCancellationRequested();
            target.Write(piece, 0, count);
            done += count;
            if (done > MostBytes) throw new IOException("The file is longer than 4 GB.");
            if (progress != null && length > 0) progress.Report(Math.Min(1f, (float)done / length));
        }

        if (length > 0 && done < length) throw new IOException($"The connection broke after {done} of {length} bytes.");
    }
}
