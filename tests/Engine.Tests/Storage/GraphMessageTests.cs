/*
 * Tests the use of ObjectGraph for messages, where the declared type alone decides what may be
 * read. GraphOf builds a graph for one type with a limit of 10,000 bytes. Values go through it to
 * bytes and back, hostile or oversized messages must fail while being read, and unsuitable types
 * must fail before there is any message.
 */
using System.Numerics;
using Quorrin.Engine.Storage;

namespace Quorrin.Engine.Tests.Storage;

public class GraphMessageTests
{
    [Fact]
    public void Values_of_any_type_come_back()
    {
        AssertComesBack((short)-3);
        AssertComesBack('ß');
        AssertComesBack(12.50m);
        AssertComesBack("Äpfel & 玫瑰");
        AssertComesBack(TimeSpan.FromMinutes(3));
        AssertComesBack(new DateTime(2024, 5, 17, 8, 30, 0, DateTimeKind.Utc));
        AssertComesBack(Season.Autumn);
        AssertComesBack(new Vector3(1, 2, 3));
        AssertComesBack((4, "four"));
        AssertComesBack(new Pair<Season>(Season.Spring, Season.Autumn));
        AssertComesBack<int[]>([1, 2, 3]);
        AssertComesBack<List<Pair<string?>>>([new("a", null), new("b", "c")]);
        AssertComesBack(new Dictionary<string, TimeSpan[]> { ["noon"] = [TimeSpan.FromHours(12)] });
    }

    /// <summary>
    /// Writer and reader are two separate graphs, so nothing can come back through state kept in
    /// one of them.
    /// </summary>
    private static void AssertComesBack<T>(T value) =>
        Assert.Equal(value, GraphOf<T>().ReadValue<T>(new MemoryStream(GraphOf<T>().ToBytes(value!))));

    /// <summary>
    /// Being a record, it compares by value, which Assert.Equal needs to accept a copy.
    /// </summary>
    private record Pair<T>(T Left, T Right);

    [Fact]
    public void A_message_can_ask_for_nothing_but_what_its_type_declares()
    {
        var loop = new Twin();
        loop.left = loop;
        var bush = new Twin();
        // Makes only 41 objects, but 2^41 - 1 nodes for whoever follows each reference anew. The
        // refusal must therefore speak of entries, not of depth.
        for (var i = 0; i < 40; i++) bush = new Twin { left = bush, right = bush };

        AssertRefused<Plant[]>(new ObjectGraph("Gardens", typeof(Plant), typeof(Tree)).ToBytes(new Tree("fir", 1, 1)), "Plant");
        AssertRefused<Twin>(GraphOf<Plant>().ToBytes(new Plant("mint", 1)), "Plant");
        AssertRefused<Twin>(GraphOf<Twin>().ToBytes(loop), "deeper");
        AssertRefused<Twin>(GraphOf<Twin>().ToBytes(bush), "entries");
        // At four bytes each, 5000 numbers take 20,000 bytes, twice the limit.
        AssertRefused<List<int>>(GraphOf<List<int>>().ToBytes(Enumerable.Range(0, 5000).ToList()), "bytes");

        // A few bytes claim 50,000 empty texts.
        const string texts = "0001000000FFFFFFFF0100000000000000" + "110100000050C30000" + "0E50C30000" + "0B";
        AssertRefused<string[]>(Convert.FromHexString(texts), "entries");
    }

    /// <summary>
    /// The message is made before Assert.Throws starts, so an exception from the writer cannot pass
    /// for a refusal.
    /// </summary>
    private static void AssertRefused<T>(byte[] message, string reason) =>
        Assert.Contains(reason, Assert.Throws<InvalidDataException>(() => GraphOf<T>().ReadValue<T>(new MemoryStream(message))).Message);

    private class Twin
    {
        public Twin? left, right;
    }

    [Fact]
    public void What_reaches_beyond_its_own_fields_is_no_message()
    {
        // No message is read here: building the graph has to throw. The list of nint shows that
        // element types are examined too.
        Assert.Throws<ArgumentException>(GraphOf<object>);
        Assert.Throws<ArgumentException>(GraphOf<Action>);
        Assert.Throws<ArgumentException>(GraphOf<Stream>);
        Assert.Throws<ArgumentException>(GraphOf<FileStream>);
        Assert.Throws<ArgumentException>(GraphOf<List<nint>>);
        Assert.Throws<ArgumentException>(GraphOf<SceneObject>);
    }

    private static ObjectGraph GraphOf<T>() => ObjectGraph.ForMessages<T>("Gardens", maxBytes: 10_000);
}
