/*
 * Pins down the order of entries in a SlotMap after removals.
 */
using Quorrin.Engine.Storage;

namespace Quorrin.Engine.Tests.Storage;

public class SlotMapTests
{
    [Fact]
    public void The_next_new_key_takes_the_place_that_was_freed_last()
    {
        var map = new SlotMap<int, string> { [0] = "a", [1] = "b", [2] = "c" };

        map.Remove(0);
        map[5] = "d";
        Assert.Equal([5, 1, 2], map.Keys);

        map.Remove(1);
        map.Remove(5);
        map[2] = "changed";
        map[7] = "e";
        map[8] = "f";
        // Places 0 and 1 were free, the 0 freed last: 7 takes 0, 8 takes 1, and 9 goes to the end.
        map[9] = "g";
        Assert.Equal([7, 8, 2, 9], map.Keys);
        Assert.Equal(["e", "f", "changed", "g"], map.Values);
    }
}
