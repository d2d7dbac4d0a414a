using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>What stands on the island: a template for each entry of the catalogues.</summary>
public static class PlacedTemplates
{
    /// <summary>The grid gives it its kind and piece.</summary>
    public static readonly Template Fence = new("Fence", fence =>
    {
        var look = AddLook(fence.Add<RemoveFence>());
        look.Add<MeshRenderer>();
        look.Add<MeshCollider>().IsConvex = true;
    });

    public static Template For(State kind, ObjectEntry entry) => new($"{kind} {entry.name}", placed =>
    {
        MapObjectControl control = kind switch
        {
            State.Building => placed.Add<BuildingCollisionControl>(),
            State.BridgeIncline => placed.Add<BridgeInclineCollisionControl>(),
            State.NaturalFeature => placed.Add<RemoveTree>(),
            _ => placed.Add<ObjectCollisionControl>(),
        };
        control.entry = entry;
        var look = AddLook(control);

        // These are stored at the height of their cell's middle.
        if (control is ObjectCollisionControl) look.Transform.LocalPosition = Vector3.UnitY * CubeInfoHolder.LevelHeight / 2;

        if (Template.Get(entry.template) is { } template) template.MakeUnder(look);
        else if (GameModels.Get(entry.ModelName) is { } model) AddModel(look, model, entry);
        Solids.Add(look, entry);
    });

    private static SceneObject AddLook(MapObjectControl control)
    {
        control.Object.Layer = Layers.Structure;
        return control.look = new SceneObject("Look", control.Object) { Layer = Layers.Structure };
    }

    private static void AddModel(SceneObject look, Model model, ObjectEntry entry)
    {
        var copy = model.AddTo(look);
        Ornaments.Add(copy);
        if (model.FindClip(entry.clip) is { } clip) Ornaments.Play(copy, clip);
        if (entry.text != "") Ornaments.Write(copy, entry.text);
        if (entry.circles > 0) copy.Add<Circling>().radius = entry.circles;
        if (entry.canPlaceOnWater) copy.Add<Bobbing>();
    }
}
