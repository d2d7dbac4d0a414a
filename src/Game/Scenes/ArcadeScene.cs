/*
 * Puts the list of machines, their warm-up and the sound on one object, then adds the interface of
 * the hall through UIMinigameManager.
 */
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The hall with the four lucky machines.</summary>
[Scene(SceneNameConfig.MINIGAME_MENU)]
public class ArcadeScene : Scene
{
    protected override void Build()
    {
        var arcade = Add("Arcade");
        arcade.Add<MinigameManager>().Minigames = ArcadeTemplates.ListMachines();
        arcade.Add<MachineWarmUp>().draws_screen = true;
        arcade.Add<TheAudio>();
        arcade.Add<ArcadeMusic>();
        UIMinigameManager.Add();
    }
}
