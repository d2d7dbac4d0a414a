using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor;

/// <summary>The chosen tool and the modes of the map editor. They outlast scenes.</summary>
public static class InfoHolder
{
    public static State state = State.Water;

    /// <summary>The choice within each tool, from <see cref="State.Water"/> on.</summary>
    public static int[] subStates = new int[(int)State.Flooring];

    /// <summary>What the drag of a terrain tool does; -1 while there is none.</summary>
    public static int clickmode = -1;

    /// <summary>Which piece of a wall is placed: plain, window or door.</summary>
    public static short wallMode;

    /// <summary>Of the island file that is read next. Files of any version but 0 get a beach on three sides.</summary>
    public static int version;

    /// <summary>An import has got no picture.</summary>
    public static bool savefailed;

    /// <summary>An island file is being read.</summary>
    public static bool loading;

    /// <summary>False while somebody walks on the island.</summary>
    public static bool isMapEditorMode;

    public static bool isInteriorMode;

    static InfoHolder() =>
        Statics.OnReset(static () =>
        {
            state = State.Water;
            loading = false;
            isMapEditorMode = false;
            isInteriorMode = false;
        });

    public static bool IsTerrainTool => state is State.Water or State.Cliff or State.Path;

    /// <summary>The right button is held; also for the one frame of a click that was quicker than a frame.</summary>
    public static bool IsTakingBack => Input.IsHeld(Key.Mouse1) || Input.IsPressed(Key.Mouse1);

    /// <summary>Not while somebody walks, types, or answers a window.</summary>
    public static bool TakesKeys => isMapEditorMode && !Focus.IsTyping && !Focus.IsInWindow && !FileDialogs.IsOpen;

    public static Vector3 ReadPan() => TakesKeys ? new(Axes.Get("Horizontal"), 0, Axes.Get("Vertical")) : Vector3.Zero;

    public static void Init()
    {
        state = State.Water;
        clickmode = -1;
        wallMode = 0;
        isInteriorMode = false;
        Array.Clear(subStates);
        isMapEditorMode = true;
    }

    public static int GetSubState() => subStates[(int)state - 1];
    public static void SetSubState(int i) => subStates[(int)state - 1] = i;
}
