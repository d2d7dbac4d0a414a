/*
 * Follows the program from its start to the sign-in: fetching bundles of assets, and the notices
 * for players who can't go on. BundleServer answers real web requests on this machine and writes
 * down what was asked, so tests can tell a download from a bundle already in the folder.
 * ScriptedMaster gives the game's server fixed answers for the start scene. Both kinds of test
 * begin the work and then play the world until a scene, a text or a failure appears.
 */
using System.IO.Compression;
using System.Net;
using KorvelEngine;
using KorvelEngine.Game;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Master;

namespace Quorrin.Game.Tests.Core;

public class StartTests
{
    [Fact]
    public void The_first_start_fetches_the_bundles_and_the_next_one_has_them()
    {
        using var shop = new BundleServer("people", "Main Scenes", "sounds");
        var folder = Start(shop);
        Assert.Equal(["AssetBundles", "people", "Main+Scenes", "sounds"], shop.Requests);

        // With the folder of the first start, the count stays at 4: the list and three bundles
        // were fetched once, and not even the list is asked for again.
        Start(shop, folder);
        Assert.Equal(4, shop.Requests.Count);
    }

    /// <summary>
    /// Runs one whole start and returns its folder, which a second start can be given after this
    /// world is gone.
    /// </summary>
    private static string Start(BundleServer shop, string? folder = null)
    {
        using var world = new GameWorld(folder);
        Scenes.Add<Menu>(SceneNameConfig.LOGIN_SCENE);
        var loader = world.Add<AssetBundlesManager>();
        // Must come before loading starts, because it tells the loader where to fetch from.
        shop.Supply(loader);
        loader.txtBundleCount = new SceneObject("Canvas").Add<Canvas>().AddLabel("");
        var count = "";
        // The text is copied at the moment loading completes, before the change of scene that the
        // test then waits for.
        loader.OnCompleted.Add(() => count = loader.txtBundleCount.Text);

        loader.StartLoadingAssetBundles();
        world.PlayUntil(() => Scenes.ActiveName == SceneNameConfig.LOGIN_SCENE, "the sign-in");
        Assert.Equal("Downloading & install resources ... 2/3", count);
        // The entry that MakeBundle packs for the name "sounds", so the bundle was opened and not
        // just downloaded.
        Assert.True(Assets.Has("sounds.txt"));
        return world.Folder;
    }

    [Theory]
    [InlineData("../people", "no name for a bundle")]
    [InlineData("lost", "can't be downloaded")]
    public void Bundles_that_cannot_be_had_are_told_to_the_player(string bundle, string reason)
    {
        using var world = new GameWorld();
        using var shop = new BundleServer(bundle);
        var loader = world.Add<AssetBundlesManager>();
        shop.Supply(loader);
        var told = "";
        loader.OnFailed.Add(text => told = text);

        loader.StartLoadingAssetBundles();
        world.PlayUntil(() => told != "", "the reason");
        world.ExpectError(reason);
        Assert.Contains(reason, told);
    }

    [Theory]
    [InlineData("broken", "AssetBundles", "broken", "broken")]
    [InlineData("../people", "AssetBundles", "AssetBundles")]
    public void What_failed_its_check_is_fetched_and_checked_again_at_the_next_start(string bundle, params string[] requests)
    {
        using var shop = new BundleServer(bundle);
        string? folder = null;
        // Both starts share the folder and the server, so the requests show what the first one
        // left behind as usable.
        for (var start = 0; start < 2; start++)
        {
            using var world = new GameWorld(folder);
            folder = world.Folder;
            var loader = world.Add<AssetBundlesManager>();
            shop.Supply(loader);
            var hasFailed = false;
            loader.OnFailed.Add(_ => hasFailed = true);

            loader.StartLoadingAssetBundles();
            world.PlayUntil(() => hasFailed, "the failure");
            world.ExpectError("can't be loaded");
        }

        Assert.Equal(requests, shop.Requests);
    }

    [Theory]
    [InlineData("The lighthouse is being painted.", true, "The lighthouse is being painted.")]
    [InlineData(null, false, "Get the new one, and everything will wait where you left it.")]
    public void Who_may_not_play_reads_why(string? closed, bool access, string notice)
    {
        using var world = new GameWorld();
        GameModels.OpenWorks();
        using var server = new ScriptedMaster();
        // Without a message the maintenance answer is 200, and the start goes on to the version
        // check, whose refusal brings the second notice.
        server.Answer("/game_maintenance", closed == null ? 200 : 503, $$"""{"message":"{{closed}}"}""");
        server.Answer("/game_version", 200, $$"""{"access":{{(access ? "true" : "false")}}}""");
        Scenes.Add<StartScene>(StartScene.Name);
        Scenes.Load(StartScene.Name);

        if (closed != null) world.AwaitError(closed);
        world.PlayUntil(() => Find.All<Label>().Exists(label => label.Text == notice), notice);
        // Single also proves that there is no other button that would let the player in.
        Assert.Equal("Quit", Find.All<Button>().Single().Text);
        Assert.Equal(StartScene.Name, Scenes.ActiveName);
    }

    [Fact]
    public void A_server_that_does_not_answer_is_not_called_closed()
    {
        using var world = new GameWorld();
        GameModels.OpenWorks();
        using var server = new ScriptedMaster();
        // Sends the game to a port where the scripted server doesn't listen. With no answer at
        // all, the player must be offered another try instead of reading that the game is closed.
        Environment.SetEnvironmentVariable("QUORRIN_MASTER", "http://127.0.0.1:1");
        Scenes.Add<StartScene>(StartScene.Name);
        Scenes.Load(StartScene.Name);

        world.AwaitError("");
        world.PlayUntil(() => Find.All<Button>().Exists(button => button.Text == "Try again"), "the notice");
        Assert.Contains(Find.All<Label>(), label => label.Text == "The server does not answer");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Only_who_has_played_here_reads_of_a_loss(bool hasPlayed)
    {
        using var world = new GameWorld();
        GameModels.OpenWorks();
        using var server = new ScriptedMaster();
        server.Answer("/game_maintenance", 200, """{"access":true,"notice":"The last hour is lost."}""");
        // Refusing the version gives both cases a notice to end on. Without it, the wait below
        // would have nothing to see for someone who hasn't played here.
        server.Answer("/game_version", 200, """{"access":false}""");
        world.Await(MasterServerAddress.Find());
        if (hasPlayed) LastName.Set("");   // with "Google"
        Scenes.Add<StartScene>(StartScene.Name);
        Scenes.Load(StartScene.Name);

        bool Shows(string title) => Find.All<Label>().Exists(label => label.Text == title);
        world.PlayUntil(() => Shows("The last hour is lost.") || Shows("There is a new version"), "a notice");
        Assert.Equal(hasPlayed, Shows("The last hour is lost."));
    }

    /// <summary>
    /// An empty scene: the tests only look at whether its name becomes the active one.
    /// </summary>
    private sealed class Menu : Scene
    {
        protected override void Build() { }
    }

    /// <summary>Publishes a small bundle for each name; one called "lost" is not there.</summary>
    private sealed class BundleServer : IDisposable
    {
        /// <summary>
        /// In order of arrival, repeats included, since the tests compare the whole list.
        /// </summary>
        public readonly List<string> Requests = [];
        public readonly string Address = $"http://127.0.0.1:{FreePorts.Find()}";

        private readonly HttpListener _listener = new();
        private readonly string[] _names;

        public BundleServer(params string[] names)
        {
            _names = names;
            // HttpListener accepts only prefixes that end in a slash.
            _listener.Prefixes.Add(Address + "/");
            _listener.Start();
            _ = Serve();
        }

        public void Supply(AssetBundlesManager loader)
        {
            loader.assetBundlesData.Use = true;
            loader.FindHost = () => Task.FromResult(Address);
        }

        /// <summary>
        /// Closing makes the waiting GetContextAsync throw, which ends Serve. Its task was
        /// discarded, so the exception reaches no test.
        /// </summary>
        public void Dispose() => _listener.Close();

        private async Task Serve()
        {
            while (_listener.IsListening)
            {
                var call = await _listener.GetContextAsync();
                // Takes the last part of the address as it was sent, without decoding, so "Main
                // Scenes" arrives here as "Main+Scenes".
                var name = Path.GetFileName(call.Request.RawUrl!);
                Requests.Add(name);
                if (name == "lost") call.Response.StatusCode = 404;
                else call.Response.OutputStream.Write(MakeBundle(name));
                call.Response.Close();
            }
        }

        private byte[] MakeBundle(string name)
        {
            // The list joins the names with quotes between them, so a and b become "a", "b". The
            // broken bundle is a proper archive whose model is only text, so it fails when it is
            // loaded and not when it is fetched.
            var (file, text) = name switch
            {
                "AssetBundles" => ("manifest.json", $$"""{ "bundles": ["{{string.Join("\", \"", _names)}}"] }"""),
                "Main+Scenes" => ("index.json", """{ "scenes": ["Metaverse"] }"""),
                "broken" => ("hen.glb", "no model"),
                _ => ($"{name}.txt", name),
            };
            var bytes = new MemoryStream();
            // Both must be closed before the bytes are taken, the writer first, because an archive
            // writes its directory only when it is disposed.
            using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create))
            using (var writer = new StreamWriter(zip.CreateEntry(file).Open())) writer.Write(text);
            return bytes.ToArray();
        }
    }
}
