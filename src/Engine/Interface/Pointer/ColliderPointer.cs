using Quorrin.Engine.Drawing;

namespace Quorrin.Engine.Interface;

/// <summary>Stands beside a collider and hears the left button on it, where no widget is in the way.</summary>
public interface IColliderPointerListener
{
    void OnPress() { }

    /// <summary>In every frame in which the pointer is over it.</summary>
    void OnHover() { }

    /// <summary>Of a press that began here, wherever the pointer is now.</summary>
    void OnRelease() { }
}

/// <summary>Tells the nearest collider under the main camera what the pointer does.</summary>
internal static class ColliderPointer
{
    private static SceneObject? s_pressed;

    public static void Run()
    {
        // Most scenes have no listener, and pay for no ray.
        var pointed = Find.First<IColliderPointerListener>() == null ? null : FindPointed();
        if (Input.IsPressed(Key.Mouse0))
        {
            s_pressed = pointed;
            Notify(pointed, static listener => listener.OnPress());
        }

        Notify(pointed, static listener => listener.OnHover());
        if (!Input.IsReleased(Key.Mouse0)) return;

        Notify(s_pressed, static listener => listener.OnRelease());
        s_pressed = null;
    }

    private static SceneObject? FindPointed()
    {
        if (Cameras.Main == null || Pointer.IsOverInterface) return null;

        return Physics.Ray(Cameras.Main.RayThrough(Input.PointerPosition), out var hit, triggersToo: true) ? hit.Object : null;
    }

    private static void Notify(SceneObject? place, Action<IColliderPointerListener> call)
    {
        for (var i = 0; place != null && place.IsActiveInHierarchy && i < place.ComponentCount; i++)
        {
            if (place.Components[i] is not (IColliderPointerListener listener and Component { Enabled: true } component)) continue;
            try
            {
                call(listener);
            }
            catch (Exception error)
            {
                Log.Exception(error, component);
            }
        }
    }
}
