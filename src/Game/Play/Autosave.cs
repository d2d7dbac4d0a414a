using KorvelEngine.Analytics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// Saves soon after the player has gained or changed something, every minute of play, and when the scene or program ends.
/// </summary>
public class Autosave : Script
{
    public float pause_seconds = 60f;

    /// <summary>How often it looks for a change.</summary>
    public float look_seconds = 4f;

    private int _savedFingerprint;
    private double _savedPlayTime;

    // Who has fainted needs the save from before.
    private static bool HasFainted => PlayerCharacter.GetFirst().IsAlive(out var player) && player.IsDead();

    /// <summary>On an object of its own, so that hiding the interface never stops it.</summary>
    public static Autosave Add() => new SceneObject("Autosave").Add<Autosave>();

    /// <summary>Afterwards <see cref="SaveSystem.Failure"/> says whether all is on the disk.</summary>
    public void SaveNow() => Save(inBackground: false);

    protected override void OnCreate()
    {
        EventBus.Listen<SceneChangeEvent>(this, _ => Leave());
        SaveSystem.SaveFailed.Add(this, reason => PlayerMessage.ShowBad(reason));
    }

    protected override void OnFirstFrame()
    {
        // The JIT takes several milliseconds for the first snapshot of a run; here the loading cover hides them.
        PlayerData.LoadLast().TakeSnapshot();
        RememberSaved();
        Repeat(look_seconds, look_seconds, SaveWhenDue);
    }

    protected override void OnQuit()
    {
        SaveNow();
        if (SaveSystem.Failure != null)
            App.LastWords = Languages.Translate("What you did last is not saved. The game will go on from the save before.");
    }

    private void SaveWhenDue()
    {
        // Play time stands still in menus and pauses, where needs and places do too.
        var game = PlayerData.LoadLast();
        if (game.play_time - _savedPlayTime >= pause_seconds || game.GetFingerprint() != _savedFingerprint) Save(inBackground: true);
    }

    private void Leave()
    {
        SpawnPoint.RememberVisit();

        // The next scene would save the game as it stands, so it gets the last good one.
        if (HasFainted) PlayerData.Unload();
        else SaveNow();
    }

    private void Save(bool inBackground)
    {
        if (HasFainted || !TheGame.Get().IsAlive(out var game)) return;

        game.Save(PlayerData.LoadLast().filename, inBackground);
        RememberSaved();
    }

    private void RememberSaved()
    {
        _savedFingerprint = PlayerData.LoadLast().GetFingerprint();
        _savedPlayTime = PlayerData.LoadLast().play_time;
    }
}
