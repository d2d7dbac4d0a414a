using System.Reflection;
using SkiaSharp;

namespace Quorrin.Art.Workshop;

/// <summary>
/// Models, pictures and sounds that share their construction. A family lists what it makes in its constructor; the
/// workshop finds every family by itself and writes its works into a folder of its name.
/// </summary>
public abstract class Family
{
    private readonly List<Design> _designs = [];

    public string Name => GetType().Name.ToLowerInvariant();

    public IReadOnlyList<Design> Designs => _designs;

    /// <summary>Every family of this program, with nothing made yet.</summary>
    public static IReadOnlyList<Family> All() =>
    [
        .. typeof(Family).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(Family)) && !type.IsAbstract)
            .OrderBy(type => type.Name, StringComparer.Ordinal)
            .Select(type => (Family)type.GetConstructors()[0].Invoke(BindingFlags.DoNotWrapExceptions, null, null, null)),
    ];

    /// <summary>Lists a model. It is built when somebody needs it, once for near and once for far.</summary>
    protected ModelDesign Add(string name, Func<Model> build) => Keep(new ModelDesign(this, name, build, Source.OfCaller(this)));

    /// <summary>Lists a picture that is painted onto a clear canvas.</summary>
    protected void AddPicture(string name, int width, int height, Action<SKCanvas> paint) =>
        Keep(new PictureDesign(this, name, width, height, paint, Source.OfCaller(this)));

    /// <summary>Lists a text file; the extension begins with its dot.</summary>
    protected void AddText(string name, string extension, Func<string> write) =>
        Keep(new TextDesign(this, name, extension, write, Source.OfCaller(this)));

    protected void AddSound(string name, Func<Sound> play) => Keep(new SoundDesign(this, name, play, Source.OfCaller(this)));

    protected void AddMusic(string name, Func<Sound> play) => Keep(new MusicDesign(this, name, play, Source.OfCaller(this)));

    internal T Keep<T>(T design) where T : Design
    {
        if (_designs.Exists(other => other.Path == design.Path))
            throw new ArtException(design.Source, $"'{design.Name}' stands twice in the family {GetType().Name}; give one another name.");

        _designs.Add(design);
        return design;
    }
}
