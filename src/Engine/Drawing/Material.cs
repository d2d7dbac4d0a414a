using System.Numerics;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>How a material is drawn at all.</summary>
public enum MaterialKind
{
    /// <summary>Lit by sun, sky and lamps: everything that stands in the world.</summary>
    Surface,
    /// <summary>Keeps its own colours in any light: pictures and writing in the world.</summary>
    Picture,
    /// <summary>Not drawn itself, but a line around it.</summary>
    Outline,
    /// <summary>Runs a shader of its own over a whole target.</summary>
    Effect,
}

/// <summary>How a surface mixes with what lies behind it.</summary>
public enum BlendMode { Opaque, Cutout, Fade, Transparent }

/// <summary>
/// What a surface looks like, set by named properties. Materials are shared: a change shows on everything that wears it.
/// <see cref="Copy"/> makes a private one.
/// </summary>
public sealed class Material
{
    /// <summary>Shows the colours of the points as they are; nearly everything wears it.</summary>
    public static readonly Material Paint = new("Paint");

    /// <summary>Draws only a line around what wears it.</summary>
    public static readonly Material Outline = new("Outline", MaterialKind.Outline);

    /// <summary>The same, drawn over everything that hides it, and with a tint on what is hidden.</summary>
    public static readonly Material Silhouette = new("Silhouette", MaterialKind.Outline);

    private static int s_count;

    private readonly Dictionary<string, Vector4> _numbers;
    private readonly Dictionary<string, Texture?> _textures;
    private readonly HashSet<string> _switches = [];
    private readonly HashSet<string> _passesOff = [];
    private MaterialState? _state;
    private Material? _veil;

    /// <summary>Grows with every change of any material, so that whoever copied something from one can see when to look again.</summary>
    internal static int Changes { get; private set; }
    private int _queue = OwnQueue;

    public const int OwnQueue = -1;
    public const int CutoutQueue = 2450;
    public const int BlendedQueue = 3000;

    /// <summary>The bare name of the asset. It names a folder too, so it is unique and has no signs that paths use.</summary>
    public string Name { get; }

    public MaterialKind Kind { get; }

    /// <summary>For <see cref="MaterialKind.Effect"/>: the fragment shader, which reads the properties by their names.</summary>
    public string? EffectCode { get; init; }

    public string RenderType { get; set; } = "";

    /// <summary>When it is drawn; <see cref="OwnQueue"/> leaves that to its kind.</summary>
    public int Queue
    {
        get => _queue;
        set
        {
            _queue = value;
            Changed();
        }
    }

    public Color Color
    {
        get => GetColor("_Color");
        set => SetColor("_Color", value);
    }

    public Texture? MainTexture
    {
        get => GetTexture("_MainTex");
        set => SetTexture("_MainTex", value);
    }

    /// <summary>Counts up with every material made; equal numbers mean the same material.</summary>
    internal int Number { get; } = Interlocked.Increment(ref s_count);

    /// <summary>The properties as drawing needs them.</summary>
    internal MaterialState State => _state ??= new MaterialState(this);

    public Material(string name, MaterialKind kind = MaterialKind.Surface)
    {
        Name = name;
        Kind = kind;
        _numbers = MaterialProperties.NumbersOf(kind);
        _textures = MaterialProperties.TexturesOf(kind);
        if (kind == MaterialKind.Picture) SetBlendMode(BlendMode.Fade);
    }

    private Material(Material other)
    {
        Name = other.Name;
        Kind = other.Kind;
        EffectCode = other.EffectCode;
        RenderType = other.RenderType;
        _queue = other._queue;
        _numbers = new(other._numbers);
        _textures = new(other._textures);
        _switches.UnionWith(other._switches);
        _passesOff.UnionWith(other._passesOff);
    }

    public Material Copy() => new(this);

    public bool Has(string property) => _numbers.ContainsKey(OneName(property)) || _textures.ContainsKey(property);

    public float GetNumber(string property) => _numbers.GetValueOrDefault(property).X;
    public void SetNumber(string property, float value) => Set(property, new Vector4(value, 0, 0, 0));

    public Vector4 GetVector(string property) => _numbers.GetValueOrDefault(property);
    public void SetVector(string property, Vector4 value) => Set(property, value);

    public Color GetColor(string property)
    {
        var color = _numbers.GetValueOrDefault(OneName(property));
        return new Color(color.X, color.Y, color.Z, color.W);
    }

    public void SetColor(string property, Color value) => Set(OneName(property), value.ToVector4());

    public Texture? GetTexture(string property) => _textures.GetValueOrDefault(property);

    public void SetTexture(string property, Texture? texture)
    {
        if (Kind != MaterialKind.Effect && !_textures.ContainsKey(property)) return;

        _textures[property] = texture;
        Changed();
    }

    public bool IsOn(string feature) => _switches.Contains(feature);

    /// <summary>Switches "_ALPHATEST_ON", "_ALPHABLEND_ON" or "_ALPHAPREMULTIPLY_ON".</summary>
    public void Switch(string feature, bool on)
    {
        if (on) _switches.Add(feature);
        else _switches.Remove(feature);
        Changed();
    }

    public bool IsPassOn(string pass) => !_passesOff.Contains(pass);

    /// <summary>Leaves out a pass, such as "ShadowCaster", or brings it back.</summary>
    public void SwitchPass(string pass, bool on)
    {
        if (on) _passesOff.Remove(pass);
        else _passesOff.Add(pass);
        Changed();
    }

    public void SetBlendMode(BlendMode mode)
    {
        var (source, target, writesDepth, queue) = mode switch
        {
            BlendMode.Opaque => (1, 0, 1, OwnQueue),
            BlendMode.Cutout => (1, 0, 1, CutoutQueue),
            BlendMode.Fade => (5, 10, 0, BlendedQueue),
            _ => (1, 10, 0, BlendedQueue),
        };
        SetNumber("_SrcBlend", source);
        SetNumber("_DstBlend", target);
        SetNumber("_ZWrite", writesDepth);
        Switch("_ALPHATEST_ON", mode == BlendMode.Cutout);
        Switch("_ALPHABLEND_ON", mode == BlendMode.Fade);
        Switch("_ALPHAPREMULTIPLY_ON", mode == BlendMode.Transparent);
        Queue = queue;
    }

    /// <summary>
    /// A twin for things that are solid, but shown as glass for a while: only their nearest side is drawn, and their shadow stays.
    /// </summary>
    internal Material Veil
    {
        get
        {
            if (_veil != null) return _veil;

            _veil = new Material(this) { IsVeil = true };
            _veil.SetBlendMode(BlendMode.Fade);
            return _veil;
        }
    }

    internal bool IsVeil { get; private init; }

    internal IEnumerable<KeyValuePair<string, Vector4>> Numbers => _numbers;
    internal IEnumerable<KeyValuePair<string, Texture?>> Textures => _textures;

    private void Set(string property, Vector4 value)
    {
        if (Kind != MaterialKind.Effect && !_numbers.ContainsKey(property)) return;
        if (_numbers.TryGetValue(property, out var old) && old == value) return;

        _numbers[property] = value;
        Changed();
    }

    // Both names stand for the one tint.
    private static string OneName(string property) => property == "_BaseColor" ? "_Color" : property;

    private void Changed()
    {
        _state = null;
        _veil = null;
        Changes++;
    }
}
