using System.Numerics;
using System.Runtime.CompilerServices;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>The colliders of placed things. They are smoother than the models, so that feet never catch on a board or a step.</summary>
internal static class Solids
{
    // Feet go over the edge of a plinth.
    private const float HighestPlinth = 0.3f;

    private const float ArchRise = 0.40f, BoardThickness = 0.09f, DeckHeight = 0.06f;

    // The boards are narrower than the cells. Two decks side by side leave a gap over which one still walks.
    private const float DeckMargin = 0.15f;

    private const float RailingHeight = 2, WallHeight = 2.2f;
    private const float StepDepth = 0.6f;

    private static readonly ConditionalWeakTable<object, CollisionMesh> s_hulls = [];
    private static readonly ConditionalWeakTable<Model, StrongBox<Bounds>> s_feet = [];

    public static void Add(SceneObject look, ObjectEntry entry)
    {
        var (x, z) = (entry.size[0] / 2, entry.size[1] / 2);
        switch (entry.solid)
        {
            case Solid.Post:
                AddPost(look, entry.radius);
                break;
            case Solid.Box when GameModels.Get(entry.ModelName) is { } model:
                var foot = s_feet.GetValue(model, static model => new(MeasureFoot(model))).Value;
                AddBox(look, foot.Center, foot.Size);
                if (model.Nodes.FirstOrDefault(node => node.Name == "Doorstep") is { } step)
                    AddHull(look, entry, () => Doorstep(step.Position));
                break;
            case Solid.Mesh when GameModels.Get(entry.ModelName) is { } model:
                foreach (var mesh in MeshesOf(model)) look.Add<MeshCollider>().Mesh = CollisionMesh.Of(mesh.FarMesh ?? mesh);
                break;
            case Solid.Arch:
                AddHull(look, entry, () => Arch(x, z));
                AddRailings(look, x, z);
                break;
            case Solid.Deck:
                AddHull(look, entry, () => [.. Rectangle(x - DeckMargin, DeckHeight, z), .. Rectangle(x - DeckMargin, -0.5f, z)]);
                break;
            case Solid.Slope:
                AddHull(look, entry, () => Slope(x, z));
                if (GameModels.Get(entry.ModelName)?.Notes["treads"] is { } count) AddTreads(look, (int)count, 2 * z);
                break;
            case Solid.Wall:
                look.Layer = Layers.Wall;
                AddBox(look, new(-0.44f, WallHeight / 2, 0), new(0.12f, WallHeight, 1));
                break;
            case Solid.Water:
                look.Layer = Layers.Water;
                AddBox(look, Vector3.Zero, new(2 * x, 0.02f, 2 * z));
                break;
        }
    }

    /// <summary>The foot of a house's door: before its doorstep, or in the middle of its front.</summary>
    public static Vector3 FindDoor(ObjectEntry entry)
    {
        if (GameModels.Get(entry.ModelName) is not { } model) return Vector3.Zero;

        var step = model.Nodes.FirstOrDefault(node => node.Name == "Doorstep");
        return step != null ? step.Position - Vector3.UnitZ * StepDepth : Vector3.UnitZ * MeasureFoot(model).Max.Z;
    }

    /// <summary>
    /// A trigger around the whole model, for the editor's pointer and placement checks. Things with a full collider need none,
    /// except houses, whose roofs reach out.
    /// </summary>
    public static void AddEditorBox(SceneObject look, ObjectEntry entry, Model? model, bool isFlat)
    {
        var isHouse = entry is BuildingEntry;
        if (entry.solid is not (Solid.None or Solid.Post or Solid.Heap) && !isHouse) return;

        var around = Bounds.Around(Vector3.UnitY * 0.1f, new(0.1f));
        foreach (var mesh in model == null ? [] : MeshesOf(model)) around = around.With(mesh.Bounds);

        var holder = new SceneObject("Editor box", look) { Layer = Layers.Structure };
        if (isFlat) holder.Tag = MapObjectControl.CarpetTag;
        if (entry.solid == Solid.Post || isHouse) holder.Tag = MapObjectControl.CrownTag;
        AddBox(holder, around.Center, isHouse ? around.Size : around.Size * new Vector3(0.8f, 1, 0.8f));
        holder.Get<BoxCollider>()!.IsTrigger = true;
    }

    /// <summary>Its round foot is in the ground, or it would lift people.</summary>
    public static void AddPost(SceneObject look, float radius) => look.Add<CapsuleCollider>(post =>
    {
        post.Radius = radius;
        post.Height = 1.4f + 2 * radius;
        post.Center = Vector3.UnitY * 0.6f;
    });

    /// <summary>A trigger on an object of its own, for the editor's pointer and placement checks.</summary>
    public static BoxCollider AddTrigger(SceneObject look, Vector3 size) =>
        new SceneObject("Editor box", look) { Layer = Layers.Structure }.Add<BoxCollider>(box =>
        {
            box.Center = Vector3.UnitY * size.Y / 2;
            box.Size = size;
            box.IsTrigger = true;
        });

    /// <summary>The triangles of a model's first mesh, switched off. Null for a model without one.</summary>
    public static MeshCollider? AddShape(SceneObject look, Model model) => MeshesOf(model).FirstOrDefault() is not { } mesh
        ? null
        : look.Add<MeshCollider>(shape =>
        {
            shape.Mesh = CollisionMesh.Of(mesh.FarMesh ?? mesh);
            shape.Enabled = false;
        });

    /// <summary>Straight walls around a piece of fence, too high to be stepped on.</summary>
    public static CollisionMesh AroundFence(Mesh piece) => s_hulls.GetValue(piece, _ =>
    {
        var (min, max) = piece.Bounds;
        const float thick = 0.1f;
        Vector2[] arms =
        [
            new(min.X, -thick), new(min.X, thick), new(max.X, -thick), new(max.X, thick),
            new(-thick, min.Z), new(thick, min.Z), new(-thick, max.Z), new(thick, max.Z),
        ];
        return new([.. arms.SelectMany(end => new Vector3[] { new(end.X, 0, end.Y), new(end.X, MathF.Max(max.Y, 0.8f), end.Y) })], []);
    });

    private static void AddBox(SceneObject on, Vector3 center, Vector3 size) =>
        on.Add<BoxCollider>(box =>
        {
            box.Center = center;
            box.Size = size;
        });

    private static void AddHull(SceneObject look, ObjectEntry entry, Func<Vector3[]> corners) =>
        look.Add<MeshCollider>(hull =>
        {
            hull.Mesh = s_hulls.GetValue(entry, _ => new(corners(), []));
            hull.IsConvex = true;
        });

    private static void AddTreads(SceneObject look, int count, float depth) => look.Add<Treads>(treads =>
    {
        treads.count = count;
        treads.depth = depth;
        treads.height = CubeInfoHolder.LevelHeight;
    });

    private static IEnumerable<Mesh> MeshesOf(Model model) =>
        model.Nodes.Where(node => !node.IsSpare).Select(node => node.Mesh).OfType<Mesh>();

    private static Bounds MeasureFoot(Model model)
    {
        var whole = Bounds.Empty;
        var foot = Bounds.Empty;
        foreach (var mesh in MeshesOf(model))
        {
            whole = whole.With(mesh.Bounds);
            foreach (var point in mesh.Points)
                if (point.Y is > HighestPlinth and < AvatarSize.Forehead) foot = foot.With(point);
        }
        if (foot.IsEmpty) foot = whole;
        return new(foot.Min with { Y = 0 }, foot.Max with { Y = MathF.Max(whole.Max.Y, 0.5f) });
    }

    private static Vector3[] Rectangle(float x, float y, float z) => [new(-x, y, -z), new(-x, y, z), new(x, y, z), new(x, y, -z)];

    /// <summary>A low stone with ramps around it, from the middle of its upper front edge.</summary>
    private static Vector3[] Doorstep(Vector3 edge)
    {
        const float halfWidth = 0.75f, halfDepth = StepDepth / 2, ramp = 0.3f;
        var middle = new Vector3(edge.X, 0, edge.Z - halfDepth);
        return [.. Rectangle(halfWidth, edge.Y, halfDepth).Concat(Rectangle(halfWidth + ramp, 0, halfDepth + ramp))
            .Select(corner => middle + corner)];
    }

    private static Vector3[] Arch(float x, float z) =>
    [
        .. Rectangle(x + 0.3f, 0, z),
        .. new[] { 1, 0.72f, 0.44f, 0.15f }.SelectMany(share => Rectangle(x * share, BoardThickness + ArchRise * (1 - share * share), z)),
    ];

    /// <summary>Over the water they are thick enough to close what is left of the cells beside the bridge.</summary>
    private static void AddRailings(SceneObject look, float x, float z)
    {
        var railings = new SceneObject("Railings", look) { Layer = Layers.Wall };
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            AddBox(railings, new(0, RailingHeight / 2, side * (z - 0.1f)), new(2 * x, RailingHeight, 0.14f));
            AddBox(railings, new(0, RailingHeight / 2, side * (z + 0.25f)), new(2 * x - 1, RailingHeight, 0.5f));
        }
    }

    private static Vector3[] Slope(float x, float z)
    {
        const float top = CubeInfoHolder.LevelHeight;
        return [.. new[] { -x, x }.SelectMany(side =>
            new Vector3[] { new(side, 0, z + 0.2f), new(side, 0, -z), new(side, top, -z), new(side, top, 0.1f - z) })];
    }
}
