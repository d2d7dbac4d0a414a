using KorvelEngine.Analytics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Saves when the player leaves the scene, when the program ends, and every minute in between.</summary>
public class Autosave : Script
{
    public float pause_seconds = 60f;

    /// <summary>On an object of its own, so that hiding the interface never stops it.</summary>
    public static Autosave Add() => new SceneObject("Autosave").Add<Autosave>();

    protected override void OnCreate()
    {
        EventBus.Listen<SceneChangeEvent>(this, _ => Save());
        SaveSystem.SaveFailed.Add(this, reason => PlayerMessages.ShowBad(reason));
    }

    protected override void OnFirstFrame() => Repeat(pause_seconds, pause_seconds, Save);

    protected override void OnQuit() => Save();

    private static void Save()
    {
        var game = TheGame.Get();
        var player = PlayerCharacter.GetFirst();
        // Who has fainted needs the save from before.
        if (game != null && (player == null || !player.IsDead())) game.Save();
    }
}
