using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Fetches the content bundles, keeps them for the whole run, and goes on to the sign-in.</summary>
public class AssetBundlesManager : Script
{
    public const string ManifestBundle = "AssetBundles";
    public const string ManifestFile = "manifest.json";

    public AssetBundlesData assetBundlesData = new();
    public Bar? bar;
    public Label? txtPercentage;
    public Label? txtBundleCount;

    /// <summary>The sign-in was asked for.</summary>
    public Signal OnCompleted { get; } = new();

    /// <summary>With a reason for the player. The loading screen stays.</summary>
    public Signal<string> OnFailed { get; } = new();

    private static AssetBundlesManager? instance;

    private readonly List<Bundle> _bundles = [];

    private bool IsFolder => Directory.Exists(assetBundlesData.Address);

    public void StartLoadingAssetBundles() => StartRoutine(async () =>
    {
        if (assetBundlesData.Use && instance == null)
        {
            instance = this;
            try
            {
                await LoadBundles();
            }
            catch (Exception error)
                when (error is IOException or InvalidDataException or ArgumentException or UriFormatException
                    or UnauthorizedAccessException)
            {
                instance = null;
                Log.Error($"The content bundles can't be loaded: {error.Message}", this);
                OnFailed.Raise(error.Message);
                return;
            }

            Scenes.Keep(Object);
        }

        SceneNav.GoTo(SceneNameConfig.LOGIN_SCENE);
        OnCompleted.Raise();
    });

    protected override void OnDestroy()
    {
        foreach (var bundle in _bundles) Assets.Remove(bundle);
    }

    private async Task LoadBundles()
    {
        if (assetBundlesData.OpenHost is { } open) assetBundlesData.Address = await Task.Run(open);
        using var manifest = await Open(ManifestBundle);
        var names = (manifest.Load<BundleManifest>(ManifestFile)
            ?? throw new InvalidDataException($"The list of bundles has no {ManifestFile}.")).bundles;
        var count = 0;
        ShowCount(count, names.Length);
        foreach (var name in names)
        {
            var isInstalled = !IsFolder && BundleCache.Has(AddressOf(name), assetBundlesData.Version);
            var bundle = await Open(name);
            _bundles.Add(bundle);
            Assets.Add(bundle);

            // Scenes load what they need when they are entered.
            if (bundle.Scenes.Count > 0) continue;

            // Loading everything proves a new bundle. One that has passed gives its files when they are needed.
            if (!isInstalled) await Prove(bundle, name);
            ShowCount(++count, names.Length);
        }
    }

    private async Task Prove(Bundle bundle, string name)
    {
        try
        {
            await bundle.LoadAll(new Progress(this));
        }
        catch (InvalidDataException) when (!IsFolder)
        {
            Assets.Remove(bundle);
            bundle.Dispose();
            BundleCache.Forget(AddressOf(name), assetBundlesData.Version);
            throw;
        }
    }

    private Task<Bundle> Open(string name)
    {
        if (name is "" or ".." || name.IndexOfAny(['/', '\\', ':', '%', '?', '#']) >= 0)
            throw new InvalidDataException($"'{name}' is no name for a bundle.");
        if (IsFolder) return Bundle.OpenAsync(Path.Combine(assetBundlesData.Address, name));

        return BundleCache.Get(AddressOf(name), assetBundlesData.Version, new Progress(this), UntilDestroyed);
    }

    private string AddressOf(string name)
    {
        var address = new Uri($"{assetBundlesData.Address}/{name.Replace(' ', '+')}");
        return address.Scheme == "https" || address.IsLoopback
            ? address.AbsoluteUri
            : throw new InvalidDataException($"{address} is not safe; bundles come over https.");
    }

    private void ShowCount(int count, int all)
    {
        var text = Languages.Translate(IsFolder ? "Loading resources ... {0}/{1}" : "Downloading & install resources ... {0}/{1}");
        if (txtBundleCount != null) txtBundleCount.Text = string.Format(text, count, all);
    }

    private void ShowProgress(float part)
    {
        if (bar != null) bar.FillAmount = part;
        if (txtPercentage != null) txtPercentage.Text = string.Format(Languages.Translate("Loading...{0} %"), MathF.Floor(part * 100));
    }

    /// <summary>Each step begins the bar anew.</summary>
    private sealed class Progress(AssetBundlesManager manager) : IProgress<float>
    {
        public void Report(float part) => MainThread.Run(() =>
        {
            if (manager != null) manager.ShowProgress(part);
        });
    }
}

/// <summary>The list of all published bundles, in the order in which they are loaded.</summary>
public class BundleManifest
{
    public string[] bundles = [];
}
