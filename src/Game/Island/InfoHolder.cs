using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>The chosen tool and the modes of the map editor. They outlast scenes.</summary>
public static class InfoHolder
{
    public static State state = State.Water;

    /// <summary>The choice within each tool, from <see cref="State.Water"/> on.</summary>
    public static int[] subStates = new int[(int)State.Flooring];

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

    public static void Init()
    {
        Array.Clear(subStates);
        isMapEditorMode = true;
    }

    public static int GetSubState() => subStates[(int)state - 1];
    public static void SetSubState(int i) => subStates[(int)state - 1] = i;
}
