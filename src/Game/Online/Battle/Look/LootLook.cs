/*
 * Dresses a piece of loot once and then keeps it moving. AddTo puts the model under a Floating
 * child that carries this script, beside a ring that stays still; a loot box gets neither and just
 * stands turned. OnFrame moves only the Floating object, so the loot's own position is left alone.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Lets a piece of loot sway and bob over a coloured ring.</summary>
public class LootLook : Script
{
    private const float Hover = 0.3f;

    private static readonly Mesh s_ring = FlatShapes.Ring(0.8f, 1);
    private static readonly Color s_orbRing = Color.Parse("#2AAEE0");
    private static readonly Color s_potionRing = Color.Parse("#FFD0DA");

    public static void AddTo(SceneObject loot, string model)
    {
        var source = GameModels.Get(model)!;
        if (model == "loot_box")
        {
            source.AddTo(loot).Transform.LocalRotation = Angles.FromEuler(0, 170, 0);
            return;
        }

        var isWeapon = source.Notes.ContainsKey("worn_at");
        var ring = new SceneObject("Ring", loot);
        ring.Transform.LocalPosition = Vector3.UnitY * 0.13f;
        ring.Transform.LocalScale = new Vector3(isWeapon ? 0.72f : model == "orb" ? 0.34f : 0.45f);
        FlatShapes.AddTo(ring, s_ring, isWeapon ? Color.White : model == "orb" ? s_orbRing : s_potionRing);

        var floating = new SceneObject("Floating", loot);
        floating.Add<LootLook>();
        var copy = source.AddTo(floating).Transform;
        if (isWeapon) Lean(copy, source);
        else copy.LocalScale = new Vector3(1.2f);
    }

    // Hundreds lie around; only those in the picture move.
    protected override void OnFrame()
    {
        if (!BattleEffects.IsInView(Position)) return;

        // The x position shifts the phase, so that loot lying side by side does not move in step.
        var time = (float)Time.Now + Position.X;
        // The height swings between 0.22 and 0.38, the turn between -28 and 28 degrees.
        Transform.SetLocalPose(Vector3.UnitY * (Hover + 0.08f * MathF.Sin(time * 3)), Angles.FromEuler(0, 28 * MathF.Sin(time * 1.4f), 0));
    }

    /// <summary>An upright weapon would be a dot from above.</summary>
    private static void Lean(Transform copy, Model weapon)
    {
        var size = new Vector3(2.6f, 1.7f, 2.2f);
        var lean = Angles.FromEuler(35, 0, -50) * Angles.FromEuler(0, 90, 0);
        // The centre of the scaled model is turned by the lean and taken off the position below,
        // so that the weapon's middle lands 0.35 above the Floating object, wherever the model's
        // origin lies.
        var middle = weapon.Outline(Matrix4x4.CreateScale(size)).Center;
        copy.LocalScale = size;
        copy.SetLocalPose(Vector3.UnitY * 0.35f - Vector3.Transform(middle, lean), lean);
    }
}
