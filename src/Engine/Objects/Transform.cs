using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>Hears that a transform moved, itself or with what it hangs on. One call comes until the world pose is read again.</summary>
public interface ITransformListener
{
    void TransformChanged();
}

/// <summary>Where an object is, how it is turned and how large it is, in its parent and in the world.</summary>
public sealed class Transform
{
    private const string Moving = "move a scene object";

    private readonly SceneObject _object;
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Matrix4x4 _world = Matrix4x4.Identity;
    private Quaternion _worldRotation = Quaternion.Identity;
    private bool _stale;
    private List<ITransformListener>? _listeners;

    internal Transform(SceneObject sceneObject) => _object = sceneObject;

    public SceneObject Object => _object;
    public Transform? Parent => _object.PlainParent is { } parent ? parent.Transform : null;

    public Vector3 LocalPosition
    {
        get => _localPosition;
        set
        {
            MainThread.Demand(Moving);
            _localPosition = value;
            Changed();
        }
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            MainThread.Demand(Moving);
            _localRotation = value;
            Changed();
        }
    }

    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            MainThread.Demand(Moving);
            _localScale = value;
            Changed();
        }
    }

    /// <summary>In degrees, read back in [0, 360).</summary>
    public Vector3 LocalEuler { get => Angles.ToEuler(_localRotation); set => LocalRotation = Angles.FromEuler(value); }

    /// <inheritdoc cref="LocalEuler"/>
    public Vector3 Euler { get => Angles.ToEuler(Rotation); set => Rotation = Angles.FromEuler(value); }

    public Vector3 Position
    {
        get => WorldMatrix.Translation;
        set => LocalPosition = Parent is { } parent ? parent.ToLocalPoint(value) : value;
    }

    public Quaternion Rotation
    {
        get
        {
            Update();
            return _worldRotation;
        }
        set => LocalRotation = Parent is { } parent ? Quaternion.Normalize(Quaternion.Inverse(parent.Rotation) * value) : value;
    }

    /// <summary>Size along its own axes in the world.</summary>
    public Vector3 WorldScale
    {
        get
        {
            Update();
            return new Vector3(
                Vector3.Dot(new Vector3(_world.M11, _world.M12, _world.M13), Right),
                Vector3.Dot(new Vector3(_world.M21, _world.M22, _world.M23), Up),
                Vector3.Dot(new Vector3(_world.M31, _world.M32, _world.M33), Forward));
        }
    }

    /// <summary>From this object's space to the world.</summary>
    public ref readonly Matrix4x4 WorldMatrix
    {
        get
        {
            Update();
            return ref _world;
        }
    }

    /// <summary>Its z axis. Setting it turns the object; a zero vector changes nothing.</summary>
    public Vector3 Forward { get => Vector3.Transform(Vector3.UnitZ, Rotation); set => Aim(Vector3.UnitZ, value); }

    /// <inheritdoc cref="Forward"/>
    public Vector3 Right { get => Vector3.Transform(Vector3.UnitX, Rotation); set => Aim(Vector3.UnitX, value); }

    /// <inheritdoc cref="Forward"/>
    public Vector3 Up { get => Vector3.Transform(Vector3.UnitY, Rotation); set => Aim(Vector3.UnitY, value); }

    /// <summary>Both at once, with a single notice to listeners.</summary>
    public void SetPose(Vector3 position, Quaternion rotation)
    {
        if (Parent is { } parent)
        {
            position = parent.ToLocalPoint(position);
            rotation = Quaternion.Normalize(Quaternion.Inverse(parent.Rotation) * rotation);
        }

        SetLocalPose(position, rotation);
    }

    public void SetLocalPose(Vector3 position, Quaternion rotation)
    {
        MainThread.Demand(Moving);
        _localPosition = position;
        _localRotation = rotation;
        Changed();
    }

    public void LookAt(Vector3 point, Vector3? up = null)
    {
        if ((point - Position).LengthSquared() > 1e-10f) Rotation = Angles.Look(point - Position, up);
    }

    /// <summary>Turns by Euler angles in its own space.</summary>
    public void Rotate(Vector3 degrees) => LocalRotation = Quaternion.Normalize(_localRotation * Angles.FromEuler(degrees));

    public Vector3 ToWorldPoint(Vector3 local) => Vector3.Transform(local, WorldMatrix);
    public Vector3 ToWorldDirection(Vector3 local) => Vector3.Transform(local, Rotation);
    public Vector3 ToLocalDirection(Vector3 world) => Vector3.Transform(world, Quaternion.Inverse(Rotation));

    /// <summary>A world point in this object's space. Where a scale is 0, that axis reads 0.</summary>
    public Vector3 ToLocalPoint(Vector3 world)
    {
        if (Matrix4x4.Invert(WorldMatrix, out var inverse)) return Vector3.Transform(world, inverse);

        var turned = ToLocalDirection(world - Position);
        var scale = WorldScale;
        static float Part(float length, float scale) => MathF.Abs(scale) < 1e-9f ? 0f : length / scale;
        return new Vector3(Part(turned.X, scale.X), Part(turned.Y, scale.Y), Part(turned.Z, scale.Z));
    }

    public void Listen(ITransformListener listener)
    {
        // Nobody hears of changes to a pose that is stale already.
        Update();
        (_listeners ??= []).Add(listener);
    }

    public void StopListening(ITransformListener listener)
    {
        if (_listeners != null) _listeners.Remove(listener);
    }

    /// <summary>The world pose is no longer what it was; also called when the parent changes.</summary>
    internal void Changed()
    {
        // Whoever is stale has stale children, and all of their listeners know already.
        if (_stale) return;

        _stale = true;
        if (_listeners != null)
            for (var i = _listeners.Count - 1; i >= 0; i--) _listeners[i].TransformChanged();

        foreach (var child in _object.AllChildren) child.Transform.Changed();
    }

    private void Update()
    {
        if (!_stale) return;

        _stale = false;
        _world = Matrix4x4.CreateFromQuaternion(_localRotation);
        _world.M11 *= _localScale.X;
        _world.M12 *= _localScale.X;
        _world.M13 *= _localScale.X;
        _world.M21 *= _localScale.Y;
        _world.M22 *= _localScale.Y;
        _world.M23 *= _localScale.Y;
        _world.M31 *= _localScale.Z;
        _world.M32 *= _localScale.Z;
        _world.M33 *= _localScale.Z;
        _world.Translation = _localPosition;
        _worldRotation = _localRotation;

        if (Parent is not { } parent) return;
        _world *= parent.WorldMatrix;
        _worldRotation = Quaternion.Normalize(parent._worldRotation * _localRotation);
    }

    private void Aim(Vector3 axis, Vector3 direction)
    {
        if (direction.Normalized() == Vector3.Zero) return;

        Rotation = axis == Vector3.UnitZ
            ? Angles.Look(direction)
            : Quaternion.Normalize(Angles.FromTo(Vector3.Transform(axis, Rotation), direction) * Rotation);
    }
}
