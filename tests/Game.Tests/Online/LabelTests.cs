using System.Numerics;
using KorvelEngine;

namespace Quorrin.Game.Tests.Online;

public sealed class LabelTests
{
    [Fact]
    public void A_label_that_makes_way_for_one_does_not_land_on_another()
    {
        var stack = new LabelStack(gap: 4, fillsGaps: true);
        stack.Take(new Vector2(0, 100), new Vector2(50, 30));
        stack.Take(new Vector2(0, 40), new Vector2(50, 30));

        // Alone, the upper one would leave it where it is.
        Assert.Equal(134, 30 + stack.FindRise(new Vector2(0, 30), new Vector2(50, 40)));
    }
}
