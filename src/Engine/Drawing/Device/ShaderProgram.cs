/*
 * Builds an OpenGL program from two pieces of GLSL and sets its uniforms by name. The
 * constructor's steps depend on their order: both stages are compiled, then linked, and only a
 * linked program can list its uniforms, whose locations the texture units then need. The setters
 * write to whichever program is current, so call Use on this one first.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>One compiled variant of a shader.</summary>
internal sealed unsafe class ShaderProgram
{
    private readonly GL _gl;
    private readonly GpuObject _object;
    private readonly Dictionary<string, int> _places = [];
    /// <summary>
    /// Keyed by the name as the driver reports it, so an array keeps its "[0]" here, unlike in
    /// _places.
    /// </summary>
    private readonly Dictionary<string, UniformType> _sizes = [];

    public ShaderProgram(GraphicsDevice device, string name, string vertexCode, string fragmentCode)
    {
        _gl = device.GL;
        _object = new GpuObject(device, GpuKind.Program);

        var vertex = Compile(name, ShaderType.VertexShader, vertexCode);
        var fragment = Compile(name, ShaderType.FragmentShader, fragmentCode);
        Link(name, vertex, fragment);
        FindUniforms();
        SetTextureUnits();
    }

    public void Use() => _gl.UseProgram(_object.Id);

    // A shader leaves out what its variant does not need; setting such a value does nothing.
    public void Set(string name, float value) => _gl.Uniform1(PlaceOf(name), value);
    public void Set(string name, int value) => _gl.Uniform1(PlaceOf(name), value);
    public void Set(string name, Vector2 value) => _gl.Uniform2(PlaceOf(name), value.X, value.Y);
    public void Set(string name, Vector3 value) => _gl.Uniform3(PlaceOf(name), value.X, value.Y, value.Z);
    public void Set(string name, Vector4 value) => _gl.Uniform4(PlaceOf(name), value.X, value.Y, value.Z, value.W);
    public void Set(string name, in Matrix4x4 value)
    {
        // Not transposed: the rows of Matrix4x4 arrive as GLSL columns, so the translation in M41
        // to M43 becomes the fourth column, and shaders write matrix * vector.
        fixed (Matrix4x4* numbers = &value) _gl.UniformMatrix4(PlaceOf(name), 1, false, (float*)numbers);
    }

    public void Set(string name, ReadOnlySpan<Matrix4x4> values)
    {
        // Fills the array from its first element; elements beyond the span keep their earlier
        // values.
        fixed (Matrix4x4* numbers = values) _gl.UniformMatrix4(PlaceOf(name), (uint)values.Length, false, (float*)numbers);
    }

    /// <summary>Sets a value whose size only the shader knows.</summary>
    public void SetAny(string name, Vector4 value)
    {
        if (!_sizes.TryGetValue(name, out var type)) return;
        switch (type)
        {
            case UniformType.Float: Set(name, value.X); break;
            case UniformType.FloatVec2: Set(name, new Vector2(value.X, value.Y)); break;
            case UniformType.FloatVec3: Set(name, new Vector3(value.X, value.Y, value.Z)); break;
            default: Set(name, value); break;
        }
    }

    /// <summary>
    /// OpenGL silently ignores a write to location -1.
    /// </summary>
    private int PlaceOf(string name) => _places.TryGetValue(name, out var place) ? place : -1;

    private uint Compile(string name, ShaderType type, string code)
    {
        var shader = _gl.CreateShader(type);
        _gl.ShaderSource(shader, code);
        _gl.CompileShader(shader);
        if (_gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
            throw new InvalidOperationException($"Shader '{name}' ({type}) does not compile: {_gl.GetShaderInfoLog(shader)}");

        return shader;
    }

    private void Link(string name, uint vertex, uint fragment)
    {
        _gl.AttachShader(_object.Id, vertex);
        _gl.AttachShader(_object.Id, fragment);
        _gl.LinkProgram(_object.Id);
        if (_gl.GetProgram(_object.Id, ProgramPropertyARB.LinkStatus) == 0)
            throw new InvalidOperationException($"Shader '{name}' does not link: {_gl.GetProgramInfoLog(_object.Id)}");

        // Both are still attached, so this only marks them; the driver frees them together with
        // the program.
        _gl.DeleteShader(vertex);
        _gl.DeleteShader(fragment);
    }

    private void FindUniforms()
    {
        var count = _gl.GetProgram(_object.Id, ProgramPropertyARB.ActiveUniforms);
        for (var i = 0u; i < count; i++)
        {
            var name = _gl.GetActiveUniform(_object.Id, i, out _, out UniformType type);
            _sizes[name] = type;
            // An array reported as "things[0]" is stored as "things", with the location of its
            // first element. Members of a uniform block get -1.
            _places[name.Replace("[0]", "")] = _gl.GetUniformLocation(_object.Id, name);
        }
    }

    private void SetTextureUnits()
    {
        // Sampler values are written to the current program, and this one stays current
        // afterwards.
        Use();
        // A name's position in the list is its unit, so reordering the list moves the textures.
        for (var unit = 0; unit < TextureUnits.Names.Length; unit++) Set(TextureUnits.Names[unit], unit);

        var frame = _gl.GetUniformBlockIndex(_object.Id, "Frame");
        // uint.MaxValue means that this variant has no active Frame block.
        if (frame != uint.MaxValue) _gl.UniformBlockBinding(_object.Id, frame, FrameUniforms.Binding);
    }
}
