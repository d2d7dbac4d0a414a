using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace KorvelEngine;

/// <summary>Holds what an avatar eats or drinks. Nobody is told what others eat, so they are seen with bread or juice.</summary>
public class AvatarMeal : Script
{
    private const float Size = 0.17f;

    private SceneObject _hand = null!;
    private SceneObject? _meal, _tool;

    /// <summary>What the local player has chosen.</summary>
    public ItemData? Food { get; set; }

    public bool IsShown => _meal != null;

    protected override void OnCreate()
    {
        _hand = new TransformCatalog(Transform)["At.Hand.R"].Object;
        Get<Animator>()!.Marked.Add(this, mark =>
        {
            if (mark == "let go") TakeAway();
        });
    }

    /// <param name="movement">"Eat" or "Drink"; null puts it away.</param>
    public void Show(string? movement)
    {
        TakeAway();
        if (_tool != null) _tool.SetActive(true);
        _tool = null;
        if (movement == null || GameModels.Get(Food?.model ?? (movement == "Eat" ? "bread" : "berry_juice")) is not { } model) return;

        // The other hand is down.
        if (GetAbove<Outfit>()!.GetEquippedItemMesh(EquipSlot.Hand).IsAlive(out var tool))
        {
            _tool = tool.Object;
            _tool.SetActive(false);
        }

        var outline = model.Outline(Matrix4x4.Identity);
        var scale = Size / MathF.Max(outline.Size.X, MathF.Max(outline.Size.Y, outline.Size.Z));
        _meal = model.AddTo(_hand);
        _meal.SetLayerOfAll(_hand.Layer);
        _meal.Transform.LocalScale = new Vector3(scale);
        _meal.Transform.LocalPosition = -outline.Center * scale;
    }

    private void TakeAway()
    {
        if (_meal != null) _meal.Destroy();
        _meal = null;
    }
}
