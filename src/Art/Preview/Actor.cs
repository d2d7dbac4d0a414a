using System.Globalization;

namespace Quorrin.Art.Preview;

/// <summary>
/// Who stands in a picture, written like "female+bob+overalls@walk:0.3/40": a model, what it wears, a clip with its
/// second, and how many degrees it is turned. "female#8F5B41" has another tone of skin.
/// </summary>
internal sealed class Actor
{
    private readonly List<Model> _models;
    private readonly HashSet<string> _hidden;
    private readonly HashSet<string> _mood = [];
    private readonly Pose? _pose;
    private readonly float _turn;

    public Actor(string text, Wardrobe wardrobe)
    {
        var turned = text.Split('/');
        _turn = turned.Length > 1 ? Number(turned[1]) : 0;
        var moving = turned[0].Split('@');
        var names = moving[0].Split('+');
        _models = [.. names.Select(name => Tinted(wardrobe.Get(name.Split('#')[0]), name.Split('#')))];
        _hidden = [.. names.SelectMany(name => wardrobe.Find(name.Split('#', '.')[0]).Hides)];
        if (moving.Length == 1) return;

        var clip = FindClip(_models[0].Clips.Count > 0 ? _models[0] : wardrobe.Get("moves"), moving[1].Split(':')[0]);
        _pose = clip.PoseAt(moving[1].Split(':') is [_, var moment] ? SecondOf(moment, clip) : 0);
        if (clip.Mood != null) _mood = [.. People.Face.Moods[clip.Mood]];
    }

    private static Model Tinted(Model model, string[] nameAndTone)
    {
        if (nameAndTone.Length == 1) return model;

        var tone = Color.Parse(nameAndTone[1]);
        var parts = model.Parts.Select(part => part.Tint == null ? part : part with { Tint = tone });
        return new Model(parts) { Skeleton = model.Skeleton }.With(model.Spots);
    }

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    private static float SecondOf(string moment, Clip clip) =>
        moment.EndsWith('%') ? Number(moment[..^1]) / 100 * clip.Seconds : Number(moment);

    private static Clip FindClip(Model model, string name) => model.Clips.Find(clip => clip.Name == name)
        ?? throw new ArgumentException($"There is no clip '{name}'; there are {string.Join(", ", model.Clips.Select(clip => clip.Name))}.");

    /// <summary>Everything in one mesh, posed, turned, and standing at x = 0.</summary>
    public Mesh ToMesh()
    {
        var mesh = Mesh.Of(_models.Select(Dressed)).Turn(0, 180 + _turn, 0);
        // What is worn has its origin somewhere inside; alone it lies on the floor.
        return _models[0].WornAt == null ? mesh : mesh.Move(0, -mesh.GetBounds().Min.Y, 0);
    }

    private Mesh Dressed(Model model)
    {
        var mesh = Mesh.Of(model.Parts.Where(IsShown).Select(part => part.Mesh.Copy().Paint(v => v.Color * (part.Tint ?? Color.White))));
        if (model.Skeleton != null) return _pose != null ? mesh.Posed(_pose) : mesh;
        return model.WornAt is { } spot ? Hung(mesh, spot) : mesh;
    }

    private bool IsShown(Part part)
    {
        if (_hidden.Contains(part.Name)) return false;
        if (_mood.Count == 0 || part.Name.Split('.') is not ["Eyes" or "Mouth" or "Brows", _]) return !part.IsSpare;
        return _mood.Contains(part.Name);
    }

    /// <summary>Hangs a stiff piece on a spot of the body.</summary>
    private Mesh Hung(Mesh mesh, string name)
    {
        var spot = _models[0].Spots.Find(spot => spot.Name == name);
        if (spot?.Bone == null) return mesh;

        mesh.Transform(Matrix4x4.CreateFromQuaternion(Angles.FromEuler(spot.Turn)) * Matrix4x4.CreateTranslation(spot.Position));
        return _pose == null ? mesh : mesh.Transform(_pose.Matrices()[_pose.Skeleton[spot.Bone]]);
    }
}
