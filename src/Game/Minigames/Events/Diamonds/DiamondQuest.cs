using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Asks once, when the scene starts, how far the hunt has come, and takes the found diamonds off the island.</summary>
public class DiamondQuest : Script
{
    private static DiamondQuest? s_instance;

    public DiamondPanel diamondPanel = null!;

    // Also those in sleeping chunks, which get no hooks.
    private readonly List<Diamond> _diamonds = [];
    private ClientMinigameDiamondHunterResponseUserData? _record;

    /// <summary>That of the present scene, or null.</summary>
    public static DiamondQuest? Get() => s_instance == null ? null : s_instance;

    /// <summary>With the counter on the player's display.</summary>
    public static void Add(Widget display)
    {
        var canvas = Modal.AddCanvas(null, "Diamond hunt", order: 10);
        canvas.Object.Add<DiamondQuest>().diamondPanel = DiamondPanel.AddTo(canvas);
        DiamondHunterInfo.AddTo(display);
    }

    public static DiamondHunterQuestStatus StatusOf(ClientMinigameDiamondHunterResponseUserData record) =>
        record.finished ? DiamondHunterQuestStatus.Finished
        : record.inProgress ? DiamondHunterQuestStatus.InProgress
        : DiamondHunterQuestStatus.NotStarted;

    protected override void OnCreate() => s_instance = this;

    protected override void OnFirstFrame() => StartRoutine(async () =>
    {
        _record = (await SingletonMasterClient.DiamondHunterGetUserData(new())).Result;
        if (_record == null) return;

        _diamonds.RemoveAll(diamond => diamond == null);
        _diamonds.ForEach(diamond => diamond.CheckDiamondStatus(_record));
        if (DiamondHunterInfo.Get().IsAlive(out var counter)) await counter.GetMinigameDiamondHunterEventData(_record);
    });

    public void Join(Diamond diamond)
    {
        if (_record != null) diamond.CheckDiamondStatus(_record);
        else _diamonds.Add(diamond);
    }
}

public enum DiamondHunterQuestStatus { NotStarted = 0, InProgress = 1, Finished = 2, JustFinished = 3, Claimed = 4 }
