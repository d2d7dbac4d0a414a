/*
 * Holds hand-placed bits of cover and says which of them suit a spot in the arena. The helpers
 * near the end of ArenaGroups turn short calls into Piece records, and a Group keeps such pieces
 * together with the ground to paint beneath them. ArenaLayout asks At for the candidates of a
 * random place, reads Group.Radius to see whether the lawn has room, and then calls PutInto, which
 * passes ground and pieces on to the ArenaPlan. The groups are shared static objects: nothing
 * about a placement is stored in them, so one group can be put down many times.
 */
using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>
/// Small scenes between the landmarks, to hide behind and to run around. Each tells of the landmark that it is nearest to: hay at the mill,
/// crates at the market, ore at the quarry.
/// </summary>
internal static class ArenaGroups
{
    /// <summary>
    /// Pieces are placed in metres from the middle of the group, x to the east and z to the north
    /// before the group is turned. These arrays have to stay above s_byLandmark, because static
    /// fields are initialised from top to bottom and it reads them all.
    /// </summary>
    private static readonly Group[] s_mill =
    [
        new(GroundCover.Earth, 1.6f, Block("hay_bale", -0.65f, 0, 4, 1.6f), Block("hay_bale", 0.65f, 0.1f, -6, 1.6f),
            Block("hay_bale", 0.1f, 1.25f, 12, 1.6f), Flat("wheelbarrow", 1.9f, 1.4f, 40, 1.2f)),
        new(GroundCover.Soil, 1.9f, Fence(-1.4f, 1.9f), Fence(0, 1.9f), Fence(1.4f, 1.9f), Round("straw_doll", 0, 0.5f, 0.3f, 1.2f),
            Flat("cabbage_plant_3", -1.2f, 0.6f, 0, 1.2f), Flat("cabbage_plant_3", 1.2f, 0.7f, 60, 1.2f),
            Flat("pumpkin_plant_4", -0.7f, -0.8f, 0, 1.2f), Flat("pumpkin_plant_4", 0.9f, -0.7f, 90, 1.2f)),
        new(GroundCover.Earth, 1.2f, Block("trough", 0, 0, 0, 1.4f), Block("hay_bale", 1.6f, 0.2f, 20, 1.5f), Fence(-0.7f, 0.9f),
            Fence(0.7f, 0.9f)),
        new(GroundCover.Soil, 2.3f, Wheat(-1.4f, -0.7f), Wheat(0, -0.8f), Wheat(1.4f, -0.7f), Wheat(-1.4f, 0.7f), Wheat(0, 0.6f),
            Wheat(1.4f, 0.7f), Flat("sunflower", -2.2f, 0, 0, 1.3f), Flat("sunflower", 2.2f, 0.2f, 30, 1.3f)),
    ];

    /// <summary>
    /// Nothing checks the pieces of a group against each other, so these numbers alone decide what
    /// touches. In the third group the barrels at -1.2 and -0.4 are 0.81 apart, less than twice
    /// their radius of 0.42, so nobody can get between them.
    /// </summary>
    private static readonly Group[] s_market =
    [
        new(GroundCover.Earth, 1.5f, Block("supply_crate", -0.5f, 0, 5, 1.15f), Block("supply_crate", 0.65f, 0.1f, -8), Barrel(0.1f, 1.05f),
            Barrel(1.45f, 0.9f)),
        new(GroundCover.Paving, 1.5f, Round("lamp", 0, 0.6f, 0.25f, 1.2f), Block("bench", 0, -0.4f, 0, 1.4f),
            Round("flower_pot", -1.3f, -0.3f, 0.3f, 1.4f), Round("flower_pot", 1.3f, -0.3f, 0.3f, 1.4f)),
        new(GroundCover.Earth, 1.4f, Barrel(-1.2f, 0), Barrel(-0.4f, 0.1f), Barrel(0.4f, 0), Barrel(0, 0.8f),
            Block("crate_apples", 1.2f, 0.1f, 15, 1.7f)),
        new(GroundCover.Earth, 1, Block("notice_board", 0, 0.3f, 0, 1.2f), Block("supply_crate", 1.7f, 0.1f, 14, 0.9f),
            Flat("tulips_red", -1.5f, 0, 0, 1.4f)),
    ];

    /// <summary>
    /// A Flat piece widens its group by the distance of its middle. In the first group the worn
    /// ground reaches 1.9 and the boulders 2.06, but rock_flat lies at 2.34, and that becomes the
    /// Radius.
    /// </summary>
    private static readonly Group[] s_quarry =
    [
        new(GroundCover.Earth, 1.9f, Boulder(-0.7f, 0.2f, 1.7f), Boulder(1.2f, -0.2f, 1.4f), Flat("rock_small", 0.2f, -1.4f),
            Flat("rock_flat", 2.2f, 0.8f)),
        new(GroundCover.Earth, 1.5f, Block("log", 0, -0.35f, 2, 2.2f), Block("log", 0.1f, 0.35f, -3, 2.2f),
            Round("stump", 1.7f, 0.2f, 0.45f, 1.5f), Flat("mushroom_brown", -1.5f, 0.6f, 0, 1.4f)),
        new(GroundCover.Earth, 1.6f, Round("iron_rock", -0.7f, 0, 0.9f, 2.6f), Round("copper_rock", 0.9f, 0.4f, 0.8f, 2.4f),
            Flat("wheelbarrow", 0.3f, -1.3f, 70, 1.3f)),
        new(GroundCover.Earth, 1.3f, Boulder(0, 0, 2), Round("fir_small", 1.5f, 0.8f, 0.4f), Flat("rock_small", -1.5f, -0.5f, 0, 1.4f),
            Flat("fern", -1.2f, 0.9f, 0, 1.3f)),
    ];

    private static readonly Group[] s_temple =
    [
        new(GroundCover.Paving, 1.7f, Wall(0, 0.9f), Wall(-1.2f, -1, 90), Flat("fern", 0.4f, 0, 0, 1.3f)),
        new(GroundCover.Paving, 1.7f, Round("ruin_pillar", -1.5f, 0, 0.55f), Wall(0.8f, 0), Flat("tall_grass", -0.6f, -0.9f, 0, 1.6f)),
        new(GroundCover.Paving, 2, Round("ruin_stump", -1.4f, 0.9f, 0.55f), Round("ruin_pillar", 1.4f, 0.9f, 0.55f),
            Round("ruin_stump", 0, -0.9f, 0.55f)),
        new(GroundCover.Paving, 1.5f, Wall(0, 0), Block("supply_crate", 0.9f, -0.95f, 10), Barrel(-0.3f, -0.9f)),
    ];

    /// <summary>
    /// In the second group the barrel decides the Radius: its middle is 1.9 away and its own radius
    /// is 0.42, together 2.32, which is more than the 1.8 of worn ground.
    /// </summary>
    private static readonly Group[] s_camp =
    [
        new(GroundCover.Earth, 1.2f, Round("fir", -1, 0.6f, 0.6f, 1.1f), Round("fir_small", 0.9f, 0.9f, 0.5f, 1.2f),
            Block("log", 0.2f, -0.6f, 8, 2.1f)),
        new(GroundCover.Earth, 1.8f, Round("camp_tent", 0, 0.5f, 1.45f), Round("banner_red", 1.9f, 0.2f, 0.2f), Barrel(-1.9f, 0.1f)),
        new(GroundCover.Earth, 1.6f, Block("supply_crate", -0.6f, 0.1f, 12, 1.1f), Block("supply_crate", 0.5f, 0.5f, -5, 0.9f),
            Round("banner_teal", 1.4f, 0.3f, 0.2f)),
        new(GroundCover.Earth, 1.5f, Round("campfire", 0, -0.2f, 0.6f, 1.4f), Block("log", -0.1f, 1.2f, 0, 1.9f),
            Round("stump", 1.5f, -0.3f, 0.4f, 1.4f)),
    ];

    /// <summary>
    /// With a worn radius of 0 no ground is painted, and the Radius comes from the pieces alone.
    /// </summary>
    private static readonly Group[] s_orchard =
    [
        new(GroundCover.Grass, 0, Hedge(-0.9f, 0.8f), Hedge(0.95f, 0.8f), Hedge(-1.45f, -0.6f, 90), Flat("daisies", 0, -0.2f, 0, 1.4f)),
        new(GroundCover.Grass, 0, Round("apple_tree", 0, 0.4f, 0.45f, 1.1f), Block("crate_apples", 1.1f, -0.2f, 20, 1.7f),
            Block("bench", -0.6f, -0.7f, 6, 1.4f)),
        new(GroundCover.Grass, 0, Round("beehive", -0.7f, 0.2f, 0.5f, 1.5f), Round("beehive", 0.6f, 0.4f, 0.5f, 1.4f), Hedge(0, 1.3f),
            Flat("cornflowers", -0.4f, -0.9f, 0, 1.5f), Flat("cosmoses", 1, -0.8f, 0, 1.5f)),
        new(GroundCover.Grass, 0, Round("berry_bush", -1.1f, 0.1f, 0.75f, 1.5f), Round("rose_bush", 0.4f, 0.4f, 0.75f, 1.5f),
            Round("berry_bush", 1.8f, -0.1f, 0.7f, 1.4f)),
    ];

    /// <summary>
    /// Added to the choice of each landmark, which makes nine groups per sector. The same objects
    /// are in all six arrays, so ArenaLayout, which compares groups by reference, also notices a
    /// repeat across the border of two sectors.
    /// </summary>
    private static readonly Group[] s_anywhere =
    [
        new(GroundCover.Earth, 1.4f, Wall(0, 0.3f), Block("supply_crate", 0.9f, -0.65f, 12, 0.95f), Barrel(-0.2f, -0.6f)),
        new(GroundCover.Grass, 0, Boulder(-0.6f, 0, 1.8f), Round("bush", 1.1f, 0.5f, 0.75f, 1.5f), Flat("rock_small", 0.7f, -0.9f)),
        new(GroundCover.Grass, 0, Round("oak", 0, 0.5f, 0.5f), Round("bush", -1.3f, -0.2f, 0.7f, 1.4f), Flat("fern", 0.9f, -0.7f, 0, 1.4f),
            Flat("daisies", 1.5f, 0.3f, 0, 1.5f)),
        new(GroundCover.Grass, 0, Round("lilac_bush", -0.9f, 0.2f, 0.8f, 1.6f), Round("bush", 0.7f, 0.4f, 0.8f, 1.7f),
            Flat("tall_grass", 0, -0.9f, 0, 1.8f), Flat("tall_grass", 0.6f, -1.1f, 40, 1.6f)),
        new(GroundCover.Earth, 1.2f, Wall(0, 0), Round("rose_bush", 0, 1.15f, 0.7f, 1.4f)),
    ];

    // Clockwise, beginning at the north.
    private static readonly Group[][] s_byLandmark =
        [.. new[] { s_mill, s_market, s_quarry, s_temple, s_camp, s_orchard }.Select(groups => (Group[])[.. groups, .. s_anywhere])];

    /// <summary>Those that belong to a part of the arena.</summary>
    public static Group[] At(Vector2 place)
    {
        // X comes first in Atan2, so that 0 is north and the angle grows clockwise, as in
        // ArenaPlan.Polar. The added 360 keeps the index from being negative, since % keeps the
        // sign in C#.
        var degrees = float.RadiansToDegrees(MathF.Atan2(place.X, place.Y)) + 360;
        // Each landmark owns the 30 degrees on either side of it. The place (42, 24) is at about
        // 60 degrees: 420 / 60 is 7, and 7 % 6 gives 1, the market. Due south gives 540 / 60 = 9
        // and so 3, the temple.
        return s_byLandmark[(int)MathF.Round(degrees / 60) % s_byLandmark.Length];
    }

    /// <summary>
    /// Leaves Radius at 0 and IsBlock false, by which PutInto knows that it is mere decoration.
    /// </summary>
    private static Piece Flat(string model, float x, float z, float turn = 0, float size = 1) => new(model, new(x, z), turn, size);

    /// <summary>
    /// The radius is in metres and is not scaled: size changes only the model, so both have to be
    /// changed together.
    /// </summary>
    private static Piece Round(string model, float x, float z, float radius, float size = 1) =>
        new(model, new(x, z), 0, size) { Radius = radius };

    /// <summary>
    /// Needs no radius, because the solid box is taken from the outline of the model.
    /// </summary>
    private static Piece Block(string model, float x, float z, float turn, float size = 1) =>
        new(model, new(x, z), turn, size) { IsBlock = true };

    private static Piece Barrel(float x, float z) => Round("barrel", x, z, 0.42f, 1.6f);
    /// <summary>
    /// Scales the radius along with the model: a size of 1.7 gives 1.02.
    /// </summary>
    private static Piece Boulder(float x, float z, float size) => Round("boulder", x, z, 0.6f * size, size);
    private static Piece Wall(float x, float z, float turn = 0) => Block("ruin_wall", x, z, turn);
    private static Piece Hedge(float x, float z, float turn = 0) => Block("hedge", x, z, turn, 1.6f);
    private static Piece Fence(float x, float z) => Block("fence", x, z, 0, 1.4f);
    private static Piece Wheat(float x, float z) => Flat("wheat_field", x, z, 0, 1.45f);

    /// <summary>Things that stand together, and the ground that is worn around them.</summary>
    internal sealed class Group(GroundCover cover, float worn, params Piece[] pieces)
    {
        /// <summary>
        /// Null until Radius is first read; the result is kept, as the pieces do not change.
        /// </summary>
        private float? _radius;

        /// <summary>
        /// From the middle to the outermost thing that stops a fighter, or to the edge of the ground. Measured at the first use: an error
        /// while a class begins would end every later battle, too.
        /// </summary>
        public float Radius => _radius ??= MathF.Max(worn, pieces.Max(piece => piece.Reach));

        /// <param name="plan">What it is put into.</param>
        /// <param name="at">The middle.</param>
        /// <param name="turn">Of the whole group.</param>
        public void PutInto(ArenaPlan plan, Vector2 at, float turn)
        {
            // Painted ground is no longer grass, so ArenaLayout.IsOpenLawn turns down later places
            // that touch it.
            if (worn > 0) plan.PaintDisc(at, worn, cover);
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(turn));
            foreach (var piece in pieces)
            {
                // Turns the place clockwise, the same way as the bearings: at 90 degrees a piece
                // at (0, 1), north of the middle, goes to (1, 0), east of it. The turn is also
                // added to that of each piece, so that the group keeps its shape.
                var place = at + new Vector2(piece.Place.X * cos + piece.Place.Y * sin, piece.Place.Y * cos - piece.Place.X * sin);
                // Blocks have to be asked for first: their Radius is 0, and they would otherwise
                // end up as decoration.
                if (piece.IsBlock) plan.PutBlock(piece.Model, place, piece.Turn + turn, piece.Size);
                else if (piece.Radius > 0) plan.PutRound(piece.Model, place, piece.Radius, piece.Size, piece.Turn + turn);
                else plan.Decorate(piece.Model, place, piece.Turn + turn, piece.Size);
            }
        }
    }

    /// <summary>A thing, placed from the middle of its group. One that is neither round nor a block stops nobody.</summary>
    internal sealed record Piece(string Model, Vector2 Place, float Turn, float Size)
    {
        public float Radius { get; init; }
        public bool IsBlock { get; init; }

        /// <summary>
        /// How far the piece can extend from the middle of the group. For a block it is half the
        /// diagonal of its scaled outline, which is enough at any turn, so a group that fits at one
        /// angle fits at all of them.
        /// </summary>
        public float Reach => Place.Length()
            + (IsBlock ? GameModels.Get(Model)!.Outline(Matrix4x4.CreateScale(Size)).Size.Flat().Length() / 2 : Radius);
    }
}
