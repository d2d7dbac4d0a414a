using System.Text;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Compiles the shaders of the folder Shaders, a variant for each set of features. Software drawing pays for both sides of every "if",
/// so whatever a frame leaves out is left out of its shaders.
/// </summary>
internal sealed class ShaderLibrary(GraphicsDevice device)
{
    private const string Include = "#include ";

    private readonly Dictionary<(string Vertex, string Fragment, ShaderFeatures Features), ShaderProgram> _programs = [];

    /// <summary>Of all programs that have been compiled.</summary>
    public IEnumerable<string> Names => _programs.Keys.Select(static key => $"{key.Vertex} {key.Fragment} [{key.Features}]");

    /// <summary>A program that runs for every pixel of a target.</summary>
    public ShaderProgram Effect(string fragment, ShaderFeatures features = ShaderFeatures.None) =>
        Get("fullscreen.vert", fragment, features);

    public ShaderProgram Get(string vertex, string fragment, ShaderFeatures features = ShaderFeatures.None)
    {
        if (device.IsSoftware) features |= ShaderFeatures.Software;
        if (_programs.TryGetValue((vertex, fragment, features), out var program)) return program;

        var head = HeaderFor(features);
        program = new ShaderProgram(device, $"{fragment} [{features}]", head + Read(vertex), head + Read(fragment));
        _programs.Add((vertex, fragment, features), program);
        return program;
    }

    /// <summary>The program of a material that brings its own code.</summary>
    public ShaderProgram Custom(Material material)
    {
        var key = (material.Name, material.EffectCode ?? "", ShaderFeatures.None);
        if (_programs.TryGetValue(key, out var program)) return program;

        var head = HeaderFor(ShaderFeatures.None);
        program = new ShaderProgram(device, material.Name, head + Read("fullscreen.vert"), head + material.EffectCode);
        _programs.Add(key, program);
        return program;
    }

    /// <summary>The programs of a library that nobody uses any more. What this one has already stays.</summary>
    public void Take(ShaderLibrary other)
    {
        foreach (var (key, program) in other._programs) _programs.TryAdd(key, program);
    }

    /// <summary>Compiles one after the other what another library has and this one has not.</summary>
    public IEnumerable<ShaderProgram> CompileAll(ShaderLibrary other) =>
        other._programs.Keys.Except(_programs.Keys).Select(key => Get(key.Vertex, key.Fragment, key.Features));

    private static string HeaderFor(ShaderFeatures features)
    {
        var head = new StringBuilder("#version 330 core\n");
        foreach (var feature in Enum.GetValues<ShaderFeatures>())
            if (feature != ShaderFeatures.None && features.HasFlag(feature))
                head.Append("#define ").Append(feature.ToString().ToUpperInvariant()).Append('\n');

        if (features.HasFlag(ShaderFeatures.Software)) head.Append(Read("software.glsl"));
        return head.ToString();
    }

    private static string Read(string name)
    {
        using var file = typeof(ShaderLibrary).Assembly.GetManifestResourceStream("Shaders/" + name)
            ?? throw new FileNotFoundException($"There is no shader file '{name}' in Drawing/Shaders.");
        using var reader = new StreamReader(file);

        var code = new StringBuilder();
        while (reader.ReadLine() is { } line)
            code.Append(line.StartsWith(Include) ? Read(line[Include.Length..].Trim('"')) : line).Append('\n');

        return code.ToString();
    }
}
