/*
 * Builds the whole shop as one model of five parts with a spot for its light. Each part is a mesh
 * made in the room's own coordinates, with the floor at y = 0 and the open front towards +z. The
 * counter, rugs, barrel, crates and sack are merged into the floor, and only the shelves belong to
 * the back wall, so they go wherever that part goes. Wall makes all three walls facing +z;
 * BackWall and SideWall then furnish and place them. Nothing here depends on state: the variety of
 * the goods comes from numbers handed to Jar.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Village;

/// <summary>The inside of the shop, 7 by 5 metres and open to the front like a doll's house, in a backdrop that hides the sky.</summary>
public sealed class ShopRoom : Family
{
    private static readonly Color[] s_goods = [Palette.Coral, Palette.Teal, Palette.Mustard, Palette.Violet, Palette.Blue, Palette.Pink];

    public ShopRoom() => Add("shop_room", Room).UpTo(16000).Shade(new Occlusion(0.6f, 0.45f));

    // Each wall is a part, so that the one that hides the player can fade alone.
    private static Model Room() => new Model(
        new Part("Floor", Floor()), new Part("Back wall", BackWall()), new Part("Left wall", SideWall(-1)),
        new Part("Right wall", SideWall(1)), new Part("Backdrop", Backdrop())).With(new Spot("Light", new(0, 2.4f, 0.6f)));

    private static Mesh Floor()
    {
        // The base ends at -0.06 and the boards reach down to -0.08, so they rest in it and close
        // the gaps of 0.01 between them from below.
        var floor = Wood.Beam(new(7.5f, 0.4f, 5.4f), new(0, -0.26f, -0.1f), Palette.WoodDark, 0.06f);
        // Fourteen boards, 0.5 apart from -3.25 to 3.25, fill the 7 metres.
        for (var i = 0; i < 14; i++) floor.Add(Wood.Board(0.49f, 0.08f, 5f, i).Move(-3.25f + i * 0.5f, -0.04f, 0));

        // Three rugs around one centre, each smaller one 0.006 higher, so that it shows on top of
        // the larger one.
        floor.Add(Rug(1.3f, Palette.Teal, 0.012f)).Add(Rug(1.05f, Palette.Cream, 0.018f)).Add(Rug(0.8f, Palette.Coral, 0.024f));
        // The mat by the entrance. Its arrow is drawn upright and turned by 90 degrees to lie
        // flat, which points its tip at the open front.
        floor.Add(Wood.Beam(new(1.3f, 0.04f, 0.7f), new(-0.9f, 0.01f, 2.15f), Palette.Roof, 0.015f))
            .Add(Shapes.Board(Outline.Of((-0.22f, -0.14f), (0.22f, -0.14f), (0, 0.2f)), 0.02f, 0).Turn(90, 0, 0).Move(-0.9f, 0.035f, 2.15f)
                .Paint(Palette.Cream));
        return floor.Add(Counter()).Add(Containers.Barrel().Move(3.05f, 0, -1.5f)).Add(Containers.Sack().Move(3.1f, 0, -0.7f))
            .Add(Containers.Crate().Add(Containers.Fruit(Palette.Red)).Turn(0, 90, 0).Move(-3.15f, 0, 0.6f))
            .Add(Containers.Crate().Add(Containers.Fruit(Palette.Orange)).Turn(0, 84, 0).Move(-3.15f, 0, 1.35f))
            .Add(Furniture.FlowerPot().Scale(1.4f).Move(3.1f, 0, 2.05f));
    }

    /// <summary>
    /// The profile has no underside, since the rug lies on the floor. The scaling makes an oval of
    /// the circle, 1.625 by 1.04 for a radius of 1.3, and comes before the move so as not to shift
    /// the centre.
    /// </summary>
    private static Mesh Rug(float radius, Color color, float height) =>
        Shapes.Lathe(28, [(radius, 0), (radius, height), (radius / 2, height), (0, height)], crease: 40).Scale(1.25f, 1, 0.8f)
        .Move(0.9f, 0, 1.1f).Paint(color);

    private static Mesh Counter()
    {
        var counter = Wood.Beam(new(2.8f, 0.68f, 0.6f), new(-0.95f, 0.34f, -0.85f), Palette.Teal, 0.03f)
            .Add(Wood.Beam(new(2.95f, 0.08f, 0.74f), new(-0.95f, 0.72f, -0.85f), Palette.WoodLight, 0.025f));
        // The four panels stand at -1.97, -1.29, -0.61 and 0.07, evenly around the middle of the
        // counter at -0.95. A change of its width needs new numbers here.
        for (var i = 0; i < 4; i++)
            counter.Add(Wood.Beam(new(0.52f, 0.42f, 0.04f), new(-1.97f + i * 0.68f, 0.34f, -0.54f), Palette.TealShade));
        // The counter's top is at 0.76, the height at which everything on it is placed. Jar
        // numbers 1 and 2 are no multiples of 3, so both come out round.
        return counter.Add(Wood.Beam(new(0.46f, 0.26f, 0.36f), new(0.1f, 0.89f, -0.85f), Palette.Gold, 0.05f))
            .Add(Furniture.FlowerPot().Scale(0.8f).Move(-2.1f, 0.76f, -0.85f)).Add(Jar(1).Move(-1.3f, 0.76f, -0.8f))
            .Add(Jar(2).Move(-1.0f, 0.76f, -0.9f));
    }

    private static Mesh BackWall()
    {
        var wall = Wall(7.4f, 0.9f).Move(0, 0, -2.6f);
        // Index pairs each position with 0, 1 or 2, which gives each of the shelves its own goods.
        // At z = -2.3 their backs at -2.5 touch the plaster.
        foreach (var (number, x) in new[] { -2.3f, 0, 2.3f }.Index()) wall.Add(Shelves(number).Move(x, 0, -2.3f));
        return wall;
    }

    /// <summary>
    /// Side is -1 for the left and 1 for the right. The turn makes the face with the window look
    /// into the room, and at 3.6 its plaster lies 3.5 from the middle, at the edge of the floor.
    /// </summary>
    private static Mesh SideWall(int side) => Wall(5.2f, 0.35f).Add(Window()).Turn(0, -90 * side, 0).Move(3.6f * side, 0, -0.1f);

    /// <param name="spacing">
    /// Between the points of the plaster. Those behind a window are dark, and smudge the wall as far as the next ones.
    /// </param>
    private static Mesh Wall(float length, float spacing) =>
        Wood.Beam(new(length, 1.9f, 0.2f), new(0, 1.65f, 0), Palette.Cream, 0).Refine(spacing)
        .Add(Wood.Beam(new(length + 0.06f, 0.7f, 0.26f), new(0, 0.35f, 0), Palette.Wood))
        .Add(Wood.Beam(new(length + 0.06f, 0.16f, 0.32f), new(0, 2.62f, 0), Palette.WoodDark, 0.03f));

    /// <summary>
    /// The glass is 0.2 smaller than the frame both ways and raised by 0.1, so the rim is 0.1 wide
    /// all around. The last move sets the finished window on the plaster, whose face is at z = 0.1.
    /// </summary>
    private static Mesh Window() => Wood.Panel(Wood.Arch(1.1f, 1.3f), 0.08f, 0.02f, Palette.WhitePaint)
        .Add(Wood.Panel(Wood.Arch(0.9f, 1.1f), 0.02f, 0, Palette.WindowGlass).Coat(new Finish(Glow: 0.4f)).Move(0, 0.1f, 0.045f))
        .Move(0, 0.95f, 0.12f);

    private static Mesh Shelves(int number)
    {
        var shelves = Wood.Beam(new(0.07f, 2f, 0.4f), new(0.9f, 1, 0), Palette.WoodDark).WithMirror();
        for (var row = 0; row < 3; row++)
        {
            // Shelves at 0.85, 1.35 and 1.85. That leaves 0.44 between two boards, enough for the
            // tallest jar of 0.32.
            var y = 0.85f + row * 0.5f;
            shelves.Add(Wood.Board(1.8f, 0.06f, 0.38f, row + number).Move(0, y, 0));
            // Mixes shelf, row and place into one number, so that neighbours differ yet each build
            // is the same. Shelf 1, row 2, place 3 gives 7 + 22 + 15 = 44: a round jar in the
            // colour at index 2.
            for (var i = 0; i < 5; i++) shelves.Add(Jar(number * 7 + row * 11 + i * 5).Move(-0.66f + i * 0.33f, y + 0.03f, 0.03f));
        }

        return shelves;
    }

    /// <summary>Jars and boxes, by turns.</summary>
    private static Mesh Jar(int number)
    {
        // The number must not be negative, as its remainder is the index of a colour.
        var color = s_goods[number % s_goods.Length];
        var height = Scatter.Between(0.2f, 0.32f, number);
        // Every multiple of 3 is a box. With six colours its index is then 0 or 3, so boxes are
        // only ever coral or violet; a change in the order or count of s_goods changes that.
        if (number % 3 == 0) return Wood.Beam(new(0.22f, height, 0.2f), new(0, height / 2, 0), color);

        // The lid starts at 0.83 of the height, a little below the rim of the jar at 0.85, and so
        // closes it without a gap.
        return Shapes.Lathe(8, [(0.09f, 0), (0.11f, height * 0.7f), (0.07f, height * 0.85f)], crease: 60).Paint(color)
            .Add(Shapes.Lathe(8, [(0.08f, height * 0.83f), (0.08f, height), (0, height)], crease: 40).Paint(Palette.Cream));
    }

    /// <summary>A bowl seen from within, wider than the camera ever gets from the player. No light shapes it.</summary>
    private static Mesh Backdrop() => Shapes.Lathe(16, [(0, 16), (24, 16), (24, -3), (0, -3)], crease: 30)
        .TurnInsideOut().Paint(Color.Parse("46557A"));
}
