using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Where a picture is taken from and with what lens. Space is left-handed with the eye looking along +z, so depth grows away from it;
/// projections give x, y and depth from -1 to 1.
/// </summary>
public struct Viewpoint
{
    public Vector3 Eye { get; set; }
    public Quaternion Turn { get; set; }
    public Matrix4x4 Projection { get; set; }

    /// <summary>Metres to what the picture is about; shadows and lamps are best there.</summary>
    public float FocusDistance { get; set; }

    /// <summary>Layers in the picture, one bit each.</summary>
    public int LayerMask { get; set; }

    /// <summary>Metres from which things blur, metres until they are fully blurred, and how much that is.</summary>
    public Vector3 FarBlur { get; set; }

    /// <summary>Instead of the sky there is nothing, so that the picture can be laid over others.</summary>
    public bool HasClearGround { get; set; }

    /// <summary>Small things between the lens and this point are left out.</summary>
    public Vector3? ClearWayTo { get; set; }

    /// <summary>
    /// In pictures that follow one another, near and far models blend into each other, by this share in each. 0 for a single picture.
    /// </summary>
    public float FadeStep { get; set; }

    public readonly Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Turn);
    public readonly Vector3 Focus => Eye + Forward * FocusDistance;

    /// <summary>From the world into the eye's own space.</summary>
    public readonly Matrix4x4 View => Matrix4x4.CreateTranslation(-Eye) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Turn));

    public static Viewpoint LookingAt(Vector3 eye, Vector3 target, in Matrix4x4 projection) => new()
    {
        Eye = eye,
        Turn = Angles.Look(target - eye),
        Projection = projection,
        FocusDistance = Vector3.Distance(eye, target),
        LayerMask = -1,
    };

    /// <summary>Things shrink with distance. The angle is that between bottom and top of the picture, in degrees.</summary>
    public static Matrix4x4 Perspective(float fieldOfView, float aspect, float near, float far)
    {
        var scale = 1f / MathF.Tan(fieldOfView * Angles.ToRadians / 2f);
        return new Matrix4x4(
            scale / aspect, 0, 0, 0,
            0, scale, 0, 0,
            0, 0, (far + near) / (far - near), 1,
            0, 0, -2f * far * near / (far - near), 0);
    }

    /// <summary>Things keep their size at any distance.</summary>
    public static Matrix4x4 Orthographic(float halfHeight, float aspect, float near, float far) => new(
        1f / (halfHeight * aspect), 0, 0, 0,
        0, 1f / halfHeight, 0, 0,
        0, 0, 2f / (far - near), 0,
        0, 0, -(far + near) / (far - near), 1);
}
