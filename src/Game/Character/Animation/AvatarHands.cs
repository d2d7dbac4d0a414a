using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace KorvelEngine;

/// <summary>
/// Puts an avatar's tool out of sight while its hands hold on to something else, and food into them while it eats. Nobody is told what
/// others eat, so they are seen with bread or juice.
/// </summary>
public class AvatarHands : Script
{
    private const float MealSize = 0.17f;

    private Animator _animator = null!;
    private Transform _right = null!, _left = null!;
    private SceneObject? _meal;

    /// <summary>What the local player has chosen to eat.</summary>
    public ItemData? Food { get; set; }

    public bool IsEating => _meal != null;

    protected override void OnCreate()
    {
        var bones = new TransformCatalog(Transform);
        _right = bones["At.Hand.R"];
        _left = bones["At.Hand.L"];
        _animator = Get<Animator>()!;
        _animator.Marked.Add(this, mark =>
        {
            if (mark == "let go") PutMealAway();
        });
    }

    protected override void OnLateFrame()
    {
        var isFree = _animator.GetNextClip(0) is not { NeedsHands: true };
        _right.Object.SetActive(isFree);
        _left.Object.SetActive(isFree);
    }

    /// <param name="movement">"Eat" or "Drink"; null puts the meal away.</param>
    public void ShowMeal(string? movement)
    {
        PutMealAway();
        if (movement == null || GameModels.Get(Food?.model ?? (movement == "Eat" ? "bread" : "berry_juice")) is not { } model) return;

        var outline = model.Outline(Matrix4x4.Identity);
        var scale = MealSize / MathF.Max(outline.Size.X, MathF.Max(outline.Size.Y, outline.Size.Z));
        _meal = model.AddTo(_right.Object.Parent!);
        _meal.SetLayerOfAll(_right.Object.Layer);
        _meal.Transform.LocalScale = new Vector3(scale);
        _meal.Transform.SetLocalPose(
            _right.LocalPosition - Vector3.Transform(outline.Center * scale, _right.LocalRotation), _right.LocalRotation);
    }

    private void PutMealAway()
    {
        if (_meal != null) _meal.Destroy();
        _meal = null;
    }
}
