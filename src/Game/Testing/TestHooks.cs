using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Switches that only tests and the bench turn. The game leaves them as they are.</summary>
public static class TestHooks
{
    static TestHooks() => Statics.OnReset(static () =>
    {
        SkipsOwnProcess = true;
        LoadsHorizon = true;
        LimitsRequests = true;
    });

    /// <summary>
    /// Two sides in one process share their components, so ownership, spawns and states are not sent between them. Tests that play the
    /// other side themselves switch this off.
    /// </summary>
    public static bool SkipsOwnProcess { get; set; } = true;

    /// <summary>Off, only chunks that have been awake are requested.</summary>
    public static bool LoadsHorizon { get; set; } = true;

    /// <summary>
    /// Off, the master server may leave a request open for as long as it likes. A test that takes long on a busy machine would else hear a
    /// complaint about each request that it never meant to answer.
    /// </summary>
    public static bool LimitsRequests { get; set; } = true;
}
