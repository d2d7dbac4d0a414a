using System.Globalization;
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Preview;

/// <summary>
/// Who stands in a picture, written like "female+bob+overalls@walk:0.3/40": a model, what it wears, a clip with its
/// second, and how many degrees it is turned.
/// </summary>
internal sealed class Actor
{
    private readonly List<ModelDesign> _designs;
    private readonly string? _clip;
    private readonly float _second;
    private readonly float _turn;

    public Actor(string text, IReadOnlyList<Design> designs)
    {
        var turned = text.Split('/');
        _turn = turned.Length > 1 ? Number(turned[1]) : 0;
        var moving = turned[0].Split('@');
        if (moving.Length > 1 && moving[1].Split(':') is [var clip, .. var second])
            (_clip, _second) = (clip, second.Length > 0 ? Number(second[0]) : 0);
        _designs = [.. moving[0].Split('+').Select(name => Find(name, designs))];
    }

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    private static ModelDesign Find(string name, IReadOnlyList<Design> designs) =>
        designs.OfType<ModelDesign>().FirstOrDefault(design => design.Name == name)
        ?? throw new ArgumentException($"There is no model '{name}'; 'Art list' names them all.");

    /// <summary>Everything in one mesh, posed, turned, and standing at x = 0.</summary>
    public Mesh ToMesh()
    {
        var models = _designs.ConvertAll(design => design.Build().Near);
        var pose = PoseNow(models);
        return Mesh.Of(models.Select(model => Dressed(model, pose))).Turn(0, 180 + _turn, 0);
    }

    private Pose? PoseNow(List<Model> models)
    {
        if (_clip == null) return null;

        var clips = models.SelectMany(model => model.Clips).ToList();
        var clip = clips.Find(c => c.Name == _clip)
            ?? throw new ArgumentException($"There is no clip '{_clip}'; there are {string.Join(", ", clips.Select(c => c.Name))}.");
        return clip.PoseAt(_second);
    }

    /// <summary>Skinned pieces follow the pose; rigid ones sit on the spot of the first model that carries them.</summary>
    private Mesh Dressed(Model model, Pose? pose)
    {
        var mesh = Mesh.Of(model.Parts.Where(part => !IsSpare(part)).Select(part => part.Mesh.Copy().Paint(v => v.Color * (part.Tint ?? Color.White))));
        return pose != null && model.Skeleton != null ? mesh.Posed(pose) : mesh;
    }

    private static bool IsSpare(Part part) => part.Name.Contains('.');
}
