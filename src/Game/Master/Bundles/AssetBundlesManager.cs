using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Fetches the content bundles, keeps them for the whole run, and goes on to the sign-in.</summary>
public class AssetBundlesManager : Script
{
    public const string ManifestBundle = "AssetBundles";
    public const string ManifestFile = "manifest.json";

    public AssetBundlesData assetBundlesData = new();
    public string manifestNameBase = ManifestFile;

    /// <summary>Reads the bundles from the folder <see cref="manifestPathBase"/> and downloads nothing.</summary>
    public bool useBundlesOnEditor;
    public string manifestPathBase = "Assets/AssetBundles";

    // Where each platform's bundles are published. An address that begins with a slash lies on the content host.
    public string uriAndroid = "/Assets/AssetBundleAndroid";
    public string uriiOS = "/Assets/AssetBundleiOS";
    public string uriMAC = "/Assets/AssetBundleMAC";
    public string uriWin = "/Assets/AssetBundleWin";

    /// <summary>Gives the content host's address, and starts the host first when it is the game's own.</summary>
    public Func<Task<string>> FindHost = static () => Task.FromResult("");

    public Bar? bar;
    public Label? txtPercentage;
    public Label? txtBundleCount;

    /// <summary>The sign-in was asked for.</summary>
    public Signal OnCompleted { get; } = new();

    /// <summary>With a reason for the player. The loading screen stays.</summary>
    public Signal<string> OnFailed { get; } = new();

    private static AssetBundlesManager? s_instance;

    private readonly List<Bundle> _bundles = [];

    /// <summary>Linux shares the bundles of Windows.</summary>
    public string PlatformUri =>
        OperatingSystem.IsAndroid() ? uriAndroid : OperatingSystem.IsIOS() ? uriiOS : OperatingSystem.IsMacOS() ? uriMAC : uriWin;

    /// <summary>
    /// "--bundles" names a content host, a folder of this machine or "local", and so switches bundles on. "--bundle-version" says which.
    /// </summary>
    public void ReadArguments()
    {
        var source = App.GetArgument("--bundles") ?? "";
        assetBundlesData.Use = source != "";
        if (uint.TryParse(App.GetArgument("--bundle-version"), out var version)) assetBundlesData.Version = version;

        if (source == "local")
        {
            assetBundlesData.Version = LocalContentHost.Version;
            FindHost = () => Task.Run(() => LocalContentHost.Open(PlatformUri));
        }
        else if (Directory.Exists(source))
        {
            useBundlesOnEditor = true;
            manifestPathBase = source;
        }
        else FindHost = () => Task.FromResult(source.TrimEnd('/'));
    }

    public void StartLoadingAssetBundles() => StartRoutine(async () =>
    {
        if (assetBundlesData.Use && s_instance == null)
        {
            s_instance = this;
            try
            {
                await (useBundlesOnEditor ? LoadBundles(manifestPathBase) : DownloadAndLoadBundles());
            }
            catch (Exception error)
                when (error is IOException or InvalidDataException or ArgumentException or UriFormatException
                    or UnauthorizedAccessException)
            {
                s_instance = null;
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

    public async Task DownloadAndLoadBundles()
    {
        var folder = PlatformUri.StartsWith('/') ? await FindHost() + PlatformUri : PlatformUri;
        var version = assetBundlesData.Version;

        var names = await Check(AddressOf(folder, ManifestBundle), version, async address => ReadNames(await Download(address)));
        await LoadListed("Downloading & install resources ... {0}/{1}", names, name => Check(AddressOf(folder, name), version, Prove));

        // Loading everything proves a new bundle. One that has passed gives its files when they are needed.
        async Task<Bundle> Prove(string address)
        {
            var hasPassed = BundleCache.HasPassed(address, version);
            var bundle = await Install(Download(address), loadsAll: !hasPassed);
            if (!hasPassed) BundleCache.NotePassed(address, version);
            return bundle;
        }

        Task<Bundle> Download(string address) => BundleCache.Get(address, version, new Progress(this), UntilDestroyed);
    }

    // A bundle that makes no sense must not wait in the cache for the next start.
    private static async Task<T> Check<T>(string address, uint version, Func<string, Task<T>> use)
    {
        try
        {
            return await use(address);
        }
        catch (InvalidDataException)
        {
            BundleCache.Forget(address, version);
            throw;
        }
    }

    /// <summary>A folder without a list of bundles has none to load.</summary>
    public async Task LoadBundles(string assetBundlesPathBase)
    {
        if (!Path.Exists(Path.Combine(assetBundlesPathBase, ManifestBundle))) return;

        var names = ReadNames(await Open(ManifestBundle));
        await LoadListed("Loading resources ... {0}/{1}", names, name => Install(Open(name), loadsAll: true));

        Task<Bundle> Open(string name) => Bundle.OpenAsync(Path.Combine(assetBundlesPathBase, name));
    }

    private string[] ReadNames(Bundle manifest)
    {
        using (manifest)
        {
            var names = manifest.Load<BundleManifest>(manifestNameBase)?.bundles
                ?? throw new InvalidDataException($"The list of bundles has no {manifestNameBase}.");
            foreach (var name in names)
                if (name is null or "" or ".." || name.IndexOfAny(['/', '\\', ':', '%', '?', '#']) >= 0)
                    throw new InvalidDataException($"'{name}' is no name for a bundle.");

            return names;
        }
    }

    private async Task LoadListed(string counter, string[] names, Func<string, Task<Bundle>> install)
    {
        var count = 0;
        ShowCount(counter, count, names.Length);
        foreach (var name in names)
        {
            if ((await install(name)).Scenes.Count > 0) continue;

            Log.Info($"DO SOMETHING: {++count}");
            ShowCount(counter, count, names.Length);
        }
    }

    private async Task<Bundle> Install(Task<Bundle> opening, bool loadsAll)
    {
        var bundle = await opening;
        _bundles.Add(bundle);
        Assets.Add(bundle);
        try
        {
            // Scenes load what they need when they are entered.
            if (loadsAll && bundle.Scenes.Count == 0) await bundle.LoadAll(new Progress(this));
            return bundle;
        }
        catch (InvalidDataException)
        {
            _bundles.Remove(bundle);
            Assets.Remove(bundle);
            bundle.Dispose();
            throw;
        }
    }

    private static string AddressOf(string folder, string name)
    {
        var address = new Uri($"{folder}/{name.Replace(' ', '+')}");
        return address.Scheme == "https" || address.IsLoopback
            ? address.AbsoluteUri
            : throw new InvalidDataException($"{address} is not safe; bundles come over https.");
    }

    private void ShowCount(string counter, int count, int all)
    {
        if (txtBundleCount != null) txtBundleCount.Text = string.Format(Languages.Translate(counter), count, all);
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
