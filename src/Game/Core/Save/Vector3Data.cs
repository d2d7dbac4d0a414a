/*
 * Holds positions and rotations as plain float fields for the save format, and converts implicitly
 * to and from the System.Numerics types, so callers can assign either way.
 */
using System.Globalization;
using System.Numerics;

namespace KorvelEngine;

/// <summary>A position in a saved game.</summary>
public struct Vector3Data(float x, float y, float z)
{
    public float x = x, y = y, z = z;

    public static implicit operator Vector3Data(Vector3 position) => new(position.X, position.Y, position.Z);
    public static implicit operator Vector3(Vector3Data data) => new(data.x, data.y, data.z);

    /// <summary>
    /// The invariant culture keeps the decimal point everywhere, as in [1.5, 0, -2].
    /// </summary>
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"[{x}, {y}, {z}]");
}

/// <summary>A rotation in a saved game.</summary>
public struct QuaternionData(float x, float y, float z, float w)
{
    public float x = x, y = y, z = z, w = w;

    /// <summary>
    /// Components are copied as they are, without normalising.
    /// </summary>
    public static implicit operator QuaternionData(Quaternion rotation) => new(rotation.X, rotation.Y, rotation.Z, rotation.W);
    public static implicit operator Quaternion(QuaternionData data) => new(data.x, data.y, data.z, data.w);

    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"[{x}, {y}, {z}, {w}]");
}
