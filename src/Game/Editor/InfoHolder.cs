using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Curve = Quorrin.Engine.Animation.Curve;

namespace KorvelEngine.Editor;

/// <summary>The chosen tool and the modes of the map editor. They outlast scenes.</summary>
public static class InfoHolder
{
    // Places among the curves and the sounds.
    public const int CameraCurve = 2;
    public const int HoverSound = 0, ClickSound = 1;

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

    // The editor's hub hands these over in its first frame.
    public static Curve[] ac = [];
    public static SoundSource[] sounds = [];
    public static SceneObject? controlmanager;

    /// <summary>The path mask: a pixel for each cell, white under a path. Null outside the editor.</summary>
    public static Texture? tex;

    static InfoHolder() =>
        Statics.OnReset(static () =>
        {
            state = State.Water;
            loading = false;
            isMapEditorMode = false;
            isInteriorMode = false;
            ForgetAssets();
        });

    public static short WallMode
    {
        get => wallMode;
        set => wallMode = value;
    }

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

    /// <summary>They end with the editor's scene.</summary>
    public static void ForgetAssets()
    {
        sounds = [];
        controlmanager = null;
        tex = null;
    }

    public static State GetState() => state;
    public static void SetState(State value) => state = value;
    public static int GetClickMode() => clickmode;
    public static void SetClickMode(int value) => clickmode = value;
    public static bool GetLoading() => loading;
    public static void SetLoading(bool value) => loading = value;
    public static bool GetSaveFailed() => savefailed;
    public static void SetSaveFailed(bool value) => savefailed = value;
    public static bool GetMapEditorMode() => isMapEditorMode;
    public static void SetMapEditorMode(bool value) => isMapEditorMode = value;
    public static bool GetInteriorMode() => isInteriorMode;
    public static void SetInteriorMode(bool value) => isInteriorMode = value;
    public static Curve GetAC(int i) => ac[i];
    public static void SetAC(Curve[] curves) => ac = curves;
    public static SoundSource GetSound(int i) => sounds[i];
    public static void SetSounds(SoundSource[] sources) => sounds = sources;
    public static Texture? GetTexture() => tex;
    public static void SetTexture(Texture mask) => tex = mask;
    public static SceneObject? GetControlManager() => controlmanager;
    public static void SetControlManager(SceneObject hub) => controlmanager = hub;
    public static void VersionSet(int value) => version = value;
    public static int GetSubState() => subStates[(int)state - 1];
    public static void SetSubState(int i) => subStates[(int)state - 1] = i;
}
