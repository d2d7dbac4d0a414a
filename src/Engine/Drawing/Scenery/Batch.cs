using System.Numerics;

namespace Quorrin.Engine.Drawing;

/// <summary>What pieces must have in common to be drawn with one call.</summary>
internal readonly record struct BatchKind(
    Mesh Mesh, int Part, Material Material, int Layer, int Order, bool CastsShadows, bool ReceivesShadows);

/// <summary>
/// All pieces of one kind, in arrays that stay ready for the GPU.
/// Moving a piece writes one entry; nothing is collected anew each frame.
/// </summary>
internal sealed class Batch(BatchKind kind, bool isSwarm = false)
{
    private Instance[] _instances = new Instance[4];
    private Vector4[] _balls = new Vector4[4];          // middle and radius in the world
    private Piece?[] _pieces = new Piece?[4];
    private Fade[] _fades = [];

    public BatchKind Kind => kind;

    /// <summary>Belongs to one particle effect, which is always drawn as a whole.</summary>
    public bool IsSwarm => isSwarm;

    public int Count { get; private set; }

    public ReadOnlySpan<Instance> Instances => _instances.AsSpan(0, Count);
    public ReadOnlySpan<Vector4> Balls => _balls.AsSpan(0, Count);

    /// <summary>How far each piece is on its way between near and far model.</summary>
    public Span<Fade> Fades
    {
        get
        {
            if (_fades.Length < Count) Array.Resize(ref _fades, _pieces.Length);
            return _fades.AsSpan(0, Count);
        }
    }

    public Piece Add()
    {
        if (Count == _pieces.Length) Grow(Count * 2);

        _instances[Count] = new Instance { Tint = Vector4.One };
        return _pieces[Count] = new Piece(this, Count++);
    }

    /// <summary>The last piece moves into the gap.</summary>
    public void Remove(Piece piece)
    {
        var gap = piece.Index;
        var last = --Count;
        _instances[gap] = _instances[last];
        _balls[gap] = _balls[last];
        _pieces[gap] = _pieces[last];
        _pieces[gap]!.Index = gap;
        _pieces[last] = null;
        if (last >= _fades.Length) return;
        _fades[gap] = _fades[last];
        _fades[last] = default;
    }

    /// <summary>For swarms, which set all their instances anew each frame.</summary>
    public void Resize(int count)
    {
        if (count > _pieces.Length) Grow(Math.Max(count, _pieces.Length * 2));
        Count = count;
    }

    public void Place(int index, in Matrix4x4 matrix)
    {
        var bounds = kind.Mesh.Bounds;
        var scale = MathF.Max(RowLength(matrix.M11, matrix.M12, matrix.M13),
            MathF.Max(RowLength(matrix.M21, matrix.M22, matrix.M23), RowLength(matrix.M31, matrix.M32, matrix.M33)));
        Place(index, matrix, new Vector4(Vector3.Transform(bounds.Center, matrix), bounds.Extents.Length() * scale));
    }

    public void Place(int index, in Matrix4x4 matrix, Vector4 ball)
    {
        _instances[index].Place(matrix);
        _balls[index] = ball;
    }

    public void SetTint(int index, Vector4 tint) => _instances[index].Tint = tint;

    private void Grow(int size)
    {
        Array.Resize(ref _instances, size);
        Array.Resize(ref _balls, size);
        Array.Resize(ref _pieces, size);
    }

    private static float RowLength(float x, float y, float z) => MathF.Sqrt(x * x + y * y + z * z);
}
