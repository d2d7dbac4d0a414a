namespace Quorrin.Art.Kit;

/// <summary>A part of a surface, pressed flat in one direction, and its place on the texture.</summary>
internal class TexturePiece(Vector3 facing)
{
    // Seen from outside with its top up, so that letters painted on it can be read.
    private readonly Vector3 _right = MathF.Abs(facing.Y) > 0.5f
        ? Vector3.UnitX * MathF.Sign(facing.Y)
        : Vector3.Cross(facing, Vector3.UnitY);
    private readonly Vector3 _up = MathF.Abs(facing.Y) > 0.5f ? Vector3.UnitZ : Vector3.UnitY;

    private Vector2 _low = new(float.PositiveInfinity);
    private Vector2 _high = new(float.NegativeInfinity);
    private Vector2 _place;
    private float _scale = 1;

    public Vector3 Facing { get; } = facing;
    public Vector2 Size => _high - _low;

    public Vector2 Flatten(Vector3 point) => new(Vector3.Dot(point, _right), Vector3.Dot(point, _up));

    /// <summary>Grows by a point that was flattened.</summary>
    public void Include(Vector2 point)
    {
        _low = Vector2.Min(_low, point);
        _high = Vector2.Max(_high, point);
    }

    public void Put(Vector2 place, float scale)
    {
        _place = place;
        _scale = scale;
    }

    /// <summary>A point beyond its edge, of another version of the surface, lies on the edge.</summary>
    public Vector2 PlaceOf(in Vertex vertex) => _place + (Vector2.Clamp(FlatOf(vertex), _low, _high) - _low) * _scale;

    protected virtual Vector2 FlatOf(in Vertex vertex) => Flatten(vertex.Position);
}

/// <summary>A part of a surface that came unwrapped, so that the texture coordinates of its vertices tell how it lies.</summary>
internal sealed class UnwrappedPiece() : TexturePiece(Vector3.UnitZ)
{
    protected override Vector2 FlatOf(in Vertex vertex) => vertex.Texture;
}
