/*
 * Tests ObjectGraph as a reader and writer of files. AssertIsExample holds the full comparison and
 * serves both for the graph's own bytes and for a stored file of the platform's formatter. The
 * other tests cover files with different members, damaged bytes, and the limits on types, depth,
 * entries and size, where a refusal is an InvalidDataException whose message names the reason.
 */
using System.Text;
using Quorrin.Engine.Storage;

namespace Quorrin.Engine.Tests.Storage;

public class ObjectGraphTests
{
    /// <summary>
    /// Looked up below the folder that the tests run from, so garden.bin has to be copied there by
    /// the build.
    /// </summary>
    private static readonly string s_formatterFile = Path.Combine(AppContext.BaseDirectory, "Storage", "garden.bin");

    [Fact]
    public void A_graph_comes_back_as_it_was() => AssertIsExample(Garden.Graph.Read<Garden>(Garden.Graph.ToBytes(Garden.Example())));

    [Fact]
    public void Files_of_the_platforms_own_formatter_are_read() =>
        AssertIsExample(Garden.Graph.Read<Garden>(File.ReadAllBytes(s_formatterFile)));

    /// <summary>
    /// Equivalence compares contents only. Equality of DateTime ignores Kind, and two equal plants
    /// would pass for one shared plant, so the kind, the runtime type and the references are
    /// checked one by one.
    /// </summary>
    private static void AssertIsExample(Garden? garden)
    {
        var example = Garden.Example();
        Assert.NotNull(garden);
        Assert.Equivalent(example, garden, strict: true);
        Assert.Equal(DateTimeKind.Local, garden.planted.Kind);
        Assert.Equal(12, Assert.IsType<Tree>(garden.pots[1]).Rings);
        Assert.Equal(9, garden.pots[1]!.Water);

        Assert.Same(garden.favourite, garden.beds["north"]);
        Assert.Same(garden.favourite, garden.row[0]);
        Assert.Same(garden.favourite, garden.pots[2]);
    }

    [Fact]
    public void What_stands_behind_a_graph_is_ignored_and_another_class_is_none()
    {
        // The Plant comes first and decides: asking for a Garden gives null although one follows.
        byte[] file = [.. Garden.Graph.ToBytes(new Plant("mint", 1)), .. Garden.Graph.ToBytes(Garden.Example())];

        Assert.Equal("mint", Garden.Graph.Read<Plant>(file)!.kind);
        Assert.Null(Garden.Graph.Read<Garden>(file));
    }

    [Fact]
    public void Files_of_older_and_newer_versions_fill_the_members_that_they_share()
    {
        var newer = ReadAs<Hut2>(new Hut1 { name = "by the sea" });
        Assert.Equal("by the sea", newer.name);
        // The file of a Hut1 has no windows, so the 4 of the field's initializer must survive.
        Assert.Equal(4, newer.windows);

        Assert.Equal("on the hill", ReadAs<Hut1>(new Hut2 { name = "on the hill", guests = ["Ana", "Ben"] }).name);
    }

    /// <summary>
    /// Passes the file of one class off as that of another by replacing the class name in its
    /// bytes. Latin1 turns each byte into one character and back, so the binary parts survive. Both
    /// names need the same length, or the lengths stored in the file would no longer fit.
    /// </summary>
    private static T ReadAs<T>(object hut) where T : class
    {
        var file = Encoding.Latin1.GetString(new ObjectGraph("Huts", hut.GetType()).ToBytes(hut));
        var renamed = file.Replace(hut.GetType().Name, typeof(T).Name);
        return new ObjectGraph("Huts", typeof(T)).Read<T>(Encoding.Latin1.GetBytes(renamed))!;
    }

    private class Hut1 { public string name = ""; }
    private class Hut2 { public int windows = 4; public string[] guests = []; public string name = ""; }

    [Fact]
    public void Damaged_files_are_refused_and_never_crash()
    {
        var file = Garden.Graph.ToBytes(Garden.Example());
        // Starts with the empty file and ends one byte short of the whole one.
        for (var length = 0; length < file.Length; length++)
            Assert.Throws<InvalidDataException>(() => Garden.Graph.Read<Garden>(file[..length]));

        // The fixed seed makes every run damage the same bytes.
        var random = new Random(7);
        var refused = 0;
        for (var i = 0; i < 5000; i++)
        {
            var damaged = (byte[])file.Clone();
            // The upper bound of Next is exclusive, so one to three bytes are overwritten.
            for (var n = random.Next(1, 4); n > 0; n--) damaged[random.Next(damaged.Length)] = (byte)random.Next(256);
            // Damage may leave a readable file, for instance when it only changes a letter of a
            // text. Reading without an error is therefore accepted.
            if (Record.Exception(() => Garden.Graph.Read<Garden>(damaged)) is not { } error) continue;

            Assert.IsType<InvalidDataException>(error);
            refused++;
        }

        // Without a lower bound the test would also pass if hardly any damage were noticed.
        Assert.InRange(refused, 1000, 5000);
    }

    [Fact]
    public void A_file_can_ask_for_nothing_that_its_reader_did_not_allow()
    {
        var forest = Garden.Graph.ToBytes(new Garden { pots = [new Tree("fir", 1, 1)] });
        var chain = new Link();
        for (var i = 0; i < 100; i++) chain = new Link { next = chain };
        var deep = Link.Graph.ToBytes(chain);
        // The same file is refused below for its entries and for its bytes, as each graph lowers
        // only one of the limits to 1000.
        var many = Link.Graph.ToBytes(new Link { weights = new float[2000] });

        AssertRefused<Garden>(new ObjectGraph("Gardens", typeof(Garden), typeof(Plant), typeof(Point)), forest, "Tree");
        AssertRefused<Link>(new ObjectGraph("Links", typeof(Link)), deep, "deeper");
        AssertRefused<Link>(new ObjectGraph("Links", typeof(Link)) { MaxEntries = 1000 }, many, "entries");
        AssertRefused<Link>(new ObjectGraph("Links", typeof(Link)) { MaxBytes = 1000 }, many, "bytes");
        // Writing refuses a type that is not listed, and a list that lacks the types of Garden's
        // own fields fails at once.
        Assert.Throws<ArgumentException>(() => Link.Graph.ToBytes(new Garden()));
        Assert.Throws<ArgumentException>(() => new ObjectGraph("Gardens", typeof(Garden)));
    }

    [Fact]
    public void What_is_no_number_is_read_as_zero()
    {
        var garden = Garden.Graph.Read<Garden>(Garden.Graph.ToBytes(new Garden { gate = new() { x = float.NaN, y = 2 } }))!;
        // Only the NaN becomes 0; its neighbour y keeps its 2.
        Assert.Equal((0f, 2f), (garden.gate.x, garden.gate.y));
    }

    private static void AssertRefused<T>(ObjectGraph graph, byte[] file, string reason) where T : class =>
        Assert.Contains(reason, Assert.Throws<InvalidDataException>(() => graph.Read<T>(file)).Message);

    private class Link
    {
        public Link? next;
        public float[] weights = [];

        public static readonly ObjectGraph Graph = new("Links", typeof(Link));
    }
}
