using System.Text.Json.Nodes;
using Quorrin.Art.Files;

namespace Quorrin.Art.Workshop;

/// <summary>A model with what the game must know about it: its budget, its far version, what it hides when it is worn.</summary>
public sealed class ModelDesign(Family family, string name, Func<Model> build, Source source) : Design(family, name, source)
{
    private readonly JsonObject _extras = [];
    private Occlusion _occlusion = new(0.3f, 0.6f);
    private Func<IEnumerable<Mesh>> _surroundings = () => [];
    private Func<Model>[] _paintedShapes = [];
    private Action<Mesh>? _refine;
    private bool _isPaintable;
    private bool _isUnwrapped;
    private float _farShare;
    private (Model Near, Model? Far)? _built;

    /// <summary>The most triangles it may have.</summary>
    public int Budget { get; private set; } = 1000;

    public int FarBudget { get; private set; }

    protected override string Extension => ".glb";

    public ModelDesign UpTo(int triangles)
    {
        Budget = triangles;
        return this;
    }

    /// <summary>From this distance on the game draws a simpler version, made by the same code with a share of the triangles.</summary>
    public ModelDesign Far(float from, int upTo, float share = 0.3f)
    {
        FarBudget = upTo;
        _farShare = share;
        return Note("far_from", from);
    }

    /// <summary>From this distance on the game does not draw it.</summary>
    public ModelDesign GoneFrom(float distance) => Note("gone_from", distance);

    public ModelDesign CastsNoShadow() => Note("casts_shadow", false);

    /// <summary>How things in it shade each other. Without a word: 0.3 m, 0.6, standing on the ground.</summary>
    public ModelDesign Shade(Occlusion occlusion)
    {
        _occlusion = occlusion;
        return this;
    }

    /// <summary>What else shades it: the body under a shirt.</summary>
    public ModelDesign Among(Func<IEnumerable<Mesh>> surroundings)
    {
        _surroundings = surroundings;
        return this;
    }

    /// <summary>Players can paint it: its surface is spread out on one texture, and its own colours are baked into one.</summary>
    public ModelDesign Paintable()
    {
        _isPaintable = true;
        Family.Keep(new TextureDesign(this));
        return this;
    }

    /// <summary>It is made of surfaces from <see cref="Unwrap"/>, which decide how it lies on its texture.</summary>
    public ModelDesign Unwrapped()
    {
        _isUnwrapped = true;
        return this;
    }

    /// <summary>
    /// Players have painted it in another shape, so that shape decides what lies where on the texture. What it lacks comes after it.
    /// </summary>
    public ModelDesign PaintedAs(params Func<Model>[] shapes)
    {
        _paintedShapes = shapes;
        return this;
    }

    /// <summary>Players have painted it in another shape with a layout of its own. The game brings their paintings onto this one.</summary>
    /// <param name="former">With its texture coordinates.</param>
    /// <param name="place">Moves a vertex of the present shape to where its paint lay on the former one, if that was elsewhere.</param>
    public ModelDesign OncePaintedAs(Func<Model> former, Func<Vertex, Vertex>? place = null)
    {
        Family.Keep(new FormerLayoutDesign(this, former, place ?? (vertex => vertex)));
        return this;
    }

    /// <summary>Divides the near version further. Its layout on the texture stays, and with it the players' paintings.</summary>
    public ModelDesign Refined(Action<Mesh> refine)
    {
        _refine = refine;
        return this;
    }

    /// <summary>Parts of the body and its hair that are not drawn while this is worn.</summary>
    public string[] Hides { get; private set; } = [];

    /// <summary>Players wear it in a slot of their equipment.</summary>
    public ModelDesign Worn(string slot, params string[] hides)
    {
        Hides = hides;
        return Note("slot", slot).Note("hides", new JsonArray([.. hides.Select(part => (JsonNode)part)]));
    }

    /// <summary>Tells the game something more, by name.</summary>
    public ModelDesign Note(string key, JsonNode value)
    {
        _extras[key] = value;
        return this;
    }

    /// <summary>The finished model and, if it has one, its far version.</summary>
    public (Model Near, Model? Far) Build()
    {
        var near = Finish(build());
        var far = _farShare > 0 ? Detail.Of(_farShare, () => Finish(build())) : null;
        if (_isPaintable) SpreadOut(near, far);
        foreach (var part in near.Parts) _refine?.Invoke(part.Mesh);
        return (near, far);
    }

    /// <summary>Built once for the model's file and its texture, which are made on different threads.</summary>
    internal (Model Near, Model? Far) BuildOnce()
    {
        lock (_extras) return _built ??= Build();
    }

    protected override byte[] MakeFile()
    {
        var (near, far) = BuildOnce();
        Check(near, Budget, "UpTo");
        if (far != null) Check(far, FarBudget, "Far");
        var extras = (JsonObject)_extras.DeepClone();
        if (near.WornAt != null) extras["worn_at"] = near.WornAt;
        return ModelFile.Write(Name, near, far, extras);
    }

    private Model Finish(Model model)
    {
        var around = new TriangleTree([.. model.Parts.Select(part => part.Mesh), .. _surroundings()]);
        foreach (var part in model.Parts)
        {
            _occlusion.Bake(part.Mesh, around);
            part.Mesh.Paint(v => Color.Lerp(v.Color, v.Color.Edged(), v.Bevel));
        }

        return model;
    }

    private void SpreadOut(Model near, Model? far)
    {
        var shapes = Array.ConvertAll(_paintedShapes, make => make());
        var layout = new TextureLayout([.. (shapes.FirstOrDefault() ?? near).Parts.Select(part => part.Mesh)], _isUnwrapped);
        foreach (var part in shapes.Skip(1).SelectMany(shape => shape.Parts)) layout.Add(part.Mesh);
        foreach (var part in shapes.Length > 0 ? near.Parts : []) layout.Follow(part.Mesh);
        foreach (var part in far?.Parts ?? []) layout.Follow(part.Mesh);
    }

    private void Check(Model model, int budget, string where)
    {
        if (model.Triangles > budget)
            throw new ArtException(Source,
                $"'{Name}' has {model.Triangles} triangles, more than the {budget} of {where}(); make it simpler or raise the number.");
    }
}
