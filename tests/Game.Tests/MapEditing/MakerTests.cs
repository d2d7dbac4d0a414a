namespace Quorrin.Game.Tests.MapEditing;

/// <summary>Somebody makes things for an hour, in any order, and at every return finds what the last save has left.</summary>
public class MakerTests
{
    /// <summary>More of them take their time: QUORRIN_TEST_MAKERS=30 ./test Game -class "*MakerTests*".</summary>
    public static TheoryData<int> Seeds =>
        [.. Enumerable.Range(1, int.Parse(Environment.GetEnvironmentVariable("QUORRIN_TEST_MAKERS") ?? "3"))];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void What_a_maker_finds_again_is_what_was_saved(int seed)
    {
        using var world = new EditorWorld().Open();
        var maker = new Maker(world, new Random(seed));
        for (var deed = 0; deed < 80; deed++) maker.DoSomething();
        maker.Save();
        maker.Return();
    }
}
