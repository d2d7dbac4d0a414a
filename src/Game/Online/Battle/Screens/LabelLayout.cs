/*
 * Computes, before each drawing, how far every visible fighter's labels move from their usual
 * place and how opaque they are. Arrange collects the slots in view, pushes close pairs sideways,
 * lets the stack lift what still collides, and glides Shift and Alpha towards the result. Label
 * owners get their slot from SlotOf and have to fill in its Size, which is only read here.
 */
using System.Numerics;
using Combat;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>
/// Keeps the labels of fighters who stand close off each other. They keep the order of their fighters: neighbours step aside, and who
/// stands behind gets the higher one. A label that hides another fighter turns translucent.
/// </summary>
public class LabelLayout : Script
{
    private const float Gap = 4;
    /// <summary>
    /// Limits the sum of all pushes in a frame, however many neighbours there are.
    /// </summary>
    private const float FarthestAside = 70;
    private const float CoveringAlpha = 0.6f;

    // In canvas units, from a fighter's feet.
    private const float LabelBottom = 126;
    private const float BodyHalfWidth = 30;
    private const float BodyHeight = 120;

    private static readonly Comparison<Slot> s_frontFirst = static (one, other) => one.Rank.CompareTo(other.Rank);

    private readonly List<Slot> _slots = [];
    private readonly List<Slot> _seen = [];
    private readonly LabelStack _stack = new(Gap, fillsGaps: false);
    private Widget _canvas = null!;

    protected override void OnCreate()
    {
        _canvas = Get<Widget>()!;
        Loop.BeforeDrawing.Add(this, Arrange);
    }

    /// <summary>The name and the bars of one fighter share it.</summary>
    public Slot SlotOf(Fighter fighter)
    {
        // Dead fighters' slots are dropped in FindSeen; whoever still holds one sees its last
        // values, as nothing updates it any more.
        var slot = _slots.Find(known => known.Fighter == fighter);
        if (slot == null)
        {
            slot = new Slot(fighter);
            _slots.Add(slot);
        }

        return slot;
    }

    private void Arrange()
    {
        FindSeen();
        // Each pair is met once, the front one first. Place includes Wanted, so later pairs see
        // the steps of earlier ones.
        for (var i = 0; i < _seen.Count; i++)
            for (var k = 0; k < i; k++) StepAside(_seen[k], _seen[i]);

        _stack.Clear();
        foreach (var slot in _seen)
        {
            // The rise has to be stored before Take, which then reserves the raised place for the
            // slots behind.
            slot.Wanted.Y = _stack.FindRise(slot.Place, slot.Size);
            _stack.Take(slot.Place, slot.Size);
        }

        foreach (var slot in _seen)
        {
            slot.Shift.X = LabelStack.Glide(slot.Shift.X, slot.Wanted.X);
            slot.Shift.Y = LabelStack.Glide(slot.Shift.Y, slot.Wanted.Y);
            slot.Alpha = LabelStack.Glide(slot.Alpha, CoversFighter(slot) ? CoveringAlpha : 1, near: 0.01f);
        }
    }

    private void FindSeen()
    {
        _slots.RemoveAll(static slot => slot.Fighter == null || slot.Fighter.IsDead);
        _seen.Clear();
        var camera = Cameras.Main;
        if (camera == null) return;

        foreach (var slot in _slots)
        {
            if (WorldLabel.Project(_canvas, camera, slot.Fighter.Position) is not { } feet) continue;

            slot.Feet = feet;
            // Each frame starts from the usual place, or the pushes would add up.
            slot.Wanted = Vector2.Zero;
            _seen.Add(slot);
        }

        _seen.Sort(s_frontFirst);
    }

    // Only where that is the shorter way.
    private static void StepAside(Slot front, Slot back)
    {
        var overlap = Overlap(front, back);
        // Each goes half the way. Two labels 100 wide and 40 high, with feet 80 apart across and
        // 10 in height, overlap by 24 and 34: each steps 12 aside. At 10 apart across the step
        // would be 47, more than 34, so the stack is left to deal with it.
        var step = overlap.X / 2;
        if (step <= 0 || overlap.Y <= 0 || step > overlap.Y) return;

        // Feet decide the side, not the pushed places, so neighbours never swap. On a tie the one
        // behind goes right.
        var toBack = back.Feet.X >= front.Feet.X ? step : -step;
        front.Wanted.X = Math.Clamp(front.Wanted.X - toBack, -FarthestAside, FarthestAside);
        back.Wanted.X = Math.Clamp(back.Wanted.X + toBack, -FarthestAside, FarthestAside);
    }

    private static Vector2 Overlap(Slot front, Slot back) => new(
        (front.Size.X + back.Size.X) / 2 + Gap - MathF.Abs(front.Place.X - back.Place.X),
        front.Place.Y + front.Size.Y + Gap - back.Place.Y);

    private bool CoversFighter(Slot slot)
    {
        var bottom = slot.Place.Y + LabelBottom;
        foreach (var other in _seen)
        {
            // Grazing does not count: the body must reach above the label's lowest quarter and its
            // feet must be below the middle. For a label 40 high at its usual place over feet at
            // 0, that means other feet between 16 and 146.
            var isAcross = MathF.Abs(other.Feet.X - slot.Place.X) < slot.Size.X / 2 + BodyHalfWidth / 2;
            if (other != slot && isAcross && other.Feet.Y < bottom + slot.Size.Y / 2
                && other.Feet.Y + BodyHeight > bottom + slot.Size.Y / 4)
                return true;
        }

        return false;
    }

    /// <summary>Where one fighter's labels are, beside their usual place.</summary>
    public sealed class Slot(Fighter fighter)
    {
        public readonly Fighter Fighter = fighter;

        /// <summary>Of name and bars together.</summary>
        public Vector2 Size;

        public Vector2 Shift;
        public float Alpha = 1;

        internal Vector2 Feet;
        internal Vector2 Wanted;

        /// <summary>
        /// The goal of this frame; Shift follows it gradually.
        /// </summary>
        internal Vector2 Place => Feet + Wanted;

        internal float Rank => LabelStack.Rank(Feet.Y, Shift.Y);
    }
}
