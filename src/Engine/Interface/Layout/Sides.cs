namespace Quorrin.Engine.Interface;

/// <summary>Where something lies in the room it has, along one direction.</summary>
public enum Align { Start, Center, End, Stretch }

/// <summary>Lengths at the four sides of a rectangle.</summary>
public readonly record struct Sides(float Left, float Top, float Right, float Bottom)
{
    public Sides(float across, float along) : this(across, along, across, along) { }

    public float Width => Left + Right;
    public float Height => Top + Bottom;

    /// <summary>The same at every side.</summary>
    public static implicit operator Sides(float length) => new(length, length, length, length);
}
