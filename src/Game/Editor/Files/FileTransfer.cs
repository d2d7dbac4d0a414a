using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>On a button of a dialog: fetches a file from the disk or the web, hands it to the hub, and hides the dialog.</summary>
public abstract class FileTransfer : Script
{
    private const int MaxBytes = 16 << 20;

    /// <param name="url">A file, http or https address.</param>
    public async Task OutputRoutine(string url)
    {
        var bytes = await Fetch(url);
        if (this == null) return;

        Deliver(bytes);
        HideDialog();
    }

    /// <summary>The button lies in a window, and that in the dialog.</summary>
    public void HideDialog() => Object.Parent!.Parent!.SetActive(false);

    /// <param name="bytes">Empty when the file could not be fetched.</param>
    protected abstract void Deliver(byte[] bytes);

    private async Task<byte[]> Fetch(string url)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address)) return [];
        if (address.IsFile) return await Task.Run(() => Read(address.LocalPath));
        if (address.Scheme is not ("http" or "https")) return [];

        var reply = await new HttpRequest("GET", address.AbsoluteUri) { LimitBytes = MaxBytes }.Send(UntilDestroyed);
        return reply.IsOk ? reply.Bytes : [];
    }

    private static byte[] Read(string path)
    {
        try
        {
            return new FileInfo(path).Length <= MaxBytes ? File.ReadAllBytes(path) : [];
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"'{path}' cannot be read: {error.Message}");
            return [];
        }
    }
}

/// <summary>Fetches an island file.</summary>
public class LoadWebGL : FileTransfer
{
    /// <summary>With whether the island was loaded.</summary>
    public Signal<bool> Delivered { get; } = new();

    protected override void Deliver(byte[] bytes) => Delivered.Raise(EditorHub.Get().LoadWebGL(bytes));
}

/// <summary>Fetches an island file, for the button of a save dialog that goes on with an earlier island.</summary>
public class SaveWebGL : LoadWebGL;

/// <summary>Fetches the picture of a map and imports it.</summary>
public class LoadWebGLImage : FileTransfer
{
    protected override void Deliver(byte[] bytes) => EditorHub.Get().ReadMapWebGL(ImageLoadManager.Decode(bytes));
}
