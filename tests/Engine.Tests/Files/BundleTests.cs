/*
 * Checks how assets are found in zip bundles, how they are let go, and how downloaded bundles are
 * kept. Pack writes a small zip into the data folder of the current TestWorld, so the world has to
 * exist first. The tests then open that zip directly as a Bundle, or let a TestServer hand it out
 * to BundleCache.
 */
using System.IO.Compression;

namespace Quorrin.Engine.Tests;

public class BundleTests
{
    /// <summary>
    /// Shows by its name which bundle it was read from, and by IsDrained whether Assets has
    /// disposed it.
    /// </summary>
    private sealed class Pond : IDisposable
    {
        public string name = "";
        public bool IsDrained;
        public void Dispose() => IsDrained = true;
    }

    private static string Pack(string name, params (string Path, string Text)[] files)
    {
        // Create mode refuses a file that exists, so a name can be packed once in each data
        // folder.
        var path = Path.Combine(App.DataFolder, $"{name}.zip");
        using var archive = ZipFile.Open(path, ZipArchiveMode.Create);
        foreach (var file in files)
        {
            // Closed at the end of each round, because a zip that is being created can have one
            // entry open at a time.
            using var writer = new StreamWriter(archive.CreateEntry(file.Path).Open());
            writer.Write(file.Text);
        }

        return path;
    }

    [Fact]
    public void Later_bundles_cover_earlier_ones_file_by_file_and_take_along_what_they_brought()
    {
        using var world = new TestWorld();
        Assets.Add(Bundle.Open(Pack("ours", ("ponds/a.json", """{"name":"old"}"""), ("ponds/b.json", """{"name":"b"}"""))));
        var theirs = Bundle.Open(Pack("theirs", ("index.json", """{"scenes":["Metaverse"]}"""), ("ponds/a.json", """{"name":"new"}""")));
        Assets.Add(theirs);
        Assert.Equal(["Metaverse"], theirs.Scenes);
        Assert.Equal(["ponds/a.json", "ponds/b.json"], Assets.List("ponds"));

        var pond = Assets.Get<Pond>("ponds/a.json")!;
        Assert.Equal("new", pond.name);
        Assert.Same(pond, Assets.Get<Pond>("ponds/a.json"));
        Assert.Equal("b", Assets.Get<Pond>("ponds/b.json")!.name);

        // The pond came from this bundle and is disposed with it. The next Get must read the older
        // file and not hand out the cached pond.
        Assets.Remove(theirs);
        Assert.True(pond.IsDrained);
        Assert.Equal("old", Assets.Get<Pond>("ponds/a.json")!.name);
    }

    [Fact]
    public void A_missing_or_damaged_file_is_logged_once_by_its_name()
    {
        using var world = new TestWorld();
        world.ExpectError("ponds/nowhere.json");
        world.ExpectError("ponds/bad.json: ");
        // The text ends after the colon, so it cannot be parsed. Both files are asked for twice,
        // but one error is expected for each.
        Assets.Add(Bundle.Open(Pack("ours", ("ponds/bad.json", """{"name":"""))));
        for (var i = 0; i < 2; i++)
        {
            Assert.Null(Assets.Get<Pond>("ponds/nowhere.json"));
            Assert.Null(Assets.Get<Pond>("ponds/bad.json"));
        }
    }

    [Fact]
    public void A_server_is_asked_for_a_bundle_once_for_each_version()
    {
        using var world = new TestWorld();
        using var server = new TestServer(File.ReadAllBytes(Pack("island", ("hint.txt", "swim"))));
        // The second number is the count of requests so far: version 1 is fetched, then taken from
        // the cache, and version 2 is fetched again.
        foreach (var (version, asked) in new[] { (1u, 1), (1u, 1), (2u, 2) })
        {
            using var bundle = world.Await(BundleCache.Get($"{server.Address}island", version));
            Assert.Equal("swim", bundle.Load<string>("hint.txt"));
            Assert.Equal(asked, server.Requests.Count);
        }

        // One file is left after two versions, so the newer has taken the place of the older.
        Assert.Single(Directory.GetFiles(Path.Combine(App.DataFolder, "Bundles")));
    }
}
