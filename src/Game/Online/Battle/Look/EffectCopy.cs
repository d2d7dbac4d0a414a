/*
 * Plays one effect again and again on the same objects. AddTo builds the copy switched off, with a
 * shape, particles, both or neither, as its recipe says. Play places and restarts it, and
 * OnLateFrame then runs ShowShape until the shape's time is up and the script switches itself off.
 * A copy without a shape stays disabled, as only the shape needs frames here.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>One pooled effect: a burst of particles, and a flat shape that grows, turns and fades.</summary>
internal sealed class EffectCopy : Script
{
    private EffectRecipe _recipe = null!;
    private ParticleEffect? _particles;
    private MeshRenderer? _shape;
    private float _size;
    private float _seconds;

    public static EffectCopy AddTo(SceneObject parent, EffectRecipe recipe) => new SceneObject(recipe.Sound, parent).Add<EffectCopy>(copy =>
    {
        copy._recipe = recipe;
        if (recipe.Shape != null) copy._shape = FlatShapes.AddTo(new SceneObject("Shape", copy.Object), recipe.Shape, recipe.Color);
        if (copy._shape != null) copy._shape.Enabled = false;
        copy.Enabled = false;
        if (recipe.Particles == null) return;

        copy._particles = copy.Object.Add<ParticleEffect>(particles =>
        {
            particles.Look = recipe.Particles;
            particles.StartsAlone = false;
        });
    });

    public void Play(Vector3 position, Vector3 direction, float size)
    {
        // Yaw is measured from +z towards +x: direction (1, 0, 0) gives 90 degrees, and the
        // default zero vector gives 0.
        Transform.SetPose(position, Angles.FromEuler(0, float.RadiansToDegrees(MathF.Atan2(direction.X, direction.Z)), 0));
        if (_particles != null) _particles.Play();

        _size = size * _recipe.Size;
        _seconds = 0;
        Enabled = _shape != null;
        if (Enabled) ShowShape(0);
    }

    protected override void OnLateFrame()
    {
        ShowShape(MathF.Min(1, _seconds / _recipe.Seconds));
        _seconds += Time.Delta;
    }

    private void ShowShape(float share)
    {
        // Fast at first, then slower: half-way through, eased is 0.75, so a Turn of 60 has gone
        // from 30 to -15 degrees.
        var eased = 1 - (1 - share) * (1 - share);
        _shape!.Transform.LocalScale = new Vector3(_size * float.Lerp(_recipe.StartShare, 1, eased));
        _shape.Transform.LocalRotation = Angles.FromEuler(0, _recipe.Turn * (0.5f - eased), 0);
        _shape.Tint = _recipe.Color.WithAlpha(0.9f * (1 - share * share));
        _shape.Enabled = share < 1;
        Enabled = share < 1;
    }
}
