using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Keeps the trace of what the player did in a scene.</summary>
public class TheLogger : Script
{
    /// <summary>A held key writes a line in every frame; beyond this many, the older half is forgotten.</summary>
    public const int MaxLines = 4000;

    public bool isLogging = true;
    public List<object> logList = [];

    private static TheLogger? s_instance;

    public static TheLogger? Get()
    {
        if (s_instance == null) s_instance = Find.First<TheLogger>();
        return s_instance;
    }

    protected override void OnCreate() => s_instance = this;

    /// <summary>Notes something that the player did; nothing in a scene that keeps no trace.</summary>
    public static void Log(object log)
    {
        var logger = Get();
        if (logger == null) return;

        if (logger.logList.Count >= MaxLines) logger.logList.RemoveRange(0, MaxLines / 2);
        logger.logList.Add(log);
        if (logger.isLogging) Quorrin.Engine.Log.Info(log.ToString() ?? "");
    }
}
