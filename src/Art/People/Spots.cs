using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>Places on the body that carry stiff things. Each is a node of the person's file, under its bone.</summary>
internal static class Spots
{
    public static readonly Spot Hat = new("At.Head", new(0, 1.22f, -0.012f), Bone: "Head");
    public static readonly Spot Glasses = new("At.Glasses", new(0, 1.07f, 0.23f), Bone: "Head");
    public static readonly Spot Face = new("At.Face", new(0, 1.02f, 0.24f), Bone: "Head");
    public static readonly Spot Back = new("At.Backpack", new(0, 0.68f, -0.11f), Bone: "Chest");
    public static readonly Spot Neck = new("At.Accessory", new(0, 0.80f, 0), Bone: "Chest");
    public static readonly Spot Shield = new("At.Shield", Body.ArmAt(0.215f) * new Vector3(-1, 1, 1), new(-45, -90, 0), "LowerArm.L");
    public static readonly Spot RightHand = Grip(1);
    public static readonly Spot LeftHand = Grip(-1);
    public static readonly Spot Pet = new("At.Pet", new(-0.5f, 0, 0.35f), Bone: "Root");

    /// <summary>Where a rider sits. Vehicles have their own node "Seat" at the same height.</summary>
    public static readonly Spot Seat = new("At.Vehicle", new(0, SeatHeight, 0), Bone: "Root");

    public const float SeatHeight = 0.40f;

    public static readonly Spot[] All = [Hat, Glasses, Face, Back, Neck, Shield, RightHand, LeftHand, Pet, Seat];

    /// <summary>
    /// A fist around a handle. What is held stands upright in its own file with the grip at the origin; its top comes out
    /// beside the thumb and its front looks the way the knuckles do.
    /// </summary>
    private static Spot Grip(int side)
    {
        var knuckles = Vector3.Normalize(new Vector3(side, -1, 0));
        var turn = Angles.ToEuler(Angles.Look(knuckles, Vector3.UnitZ));
        return new Spot(side > 0 ? "At.Hand.R" : "At.Hand.L", Body.ArmAt(0.305f) * new Vector3(side, 1, 1) + new Vector3(0, 0, 0.008f),
            turn, side > 0 ? "Hand.R" : "Hand.L");
    }

    /// <summary>A stiff piece, made in its place on the body and saved around the spot that carries it.</summary>
    public static Model WornAt(this Mesh mesh, Spot spot) => new(mesh.Move(-spot.Position)) { WornAt = spot.Name };

    /// <summary>A stiff piece that the body shades.</summary>
    public static ModelDesign OnBody(this ModelDesign design, Spot spot) =>
        design.Shade(new Occlusion(0.2f, 0.5f, Ground: null)).Among(() => [Body.Shape.Value.Copy().Move(-spot.Position)]);
}
