using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

// The first frame of a scene: everything stands again where it was left.
public partial class TheGame
{
    /// <summary>The first moment of a new game.</summary>
    public Signal onStartNewGame { get; } = new();

    public Signal onNewDay { get; } = new();

    // Copies of other players are switched off, and so is the own avatar until its account is known.
    private static IEnumerable<PlayerCharacter> SavedPlayers => PlayerCharacter.GetAll().Where(player => player.Enabled);

    private void RestoreScene()
    {
        var game = PlayerData.LoadLast();
        var scene = SceneNav.GetCurrentScene();
        var restored = new SceneObject("SaveFileSpawns");
        game.ForgetLeftovers();

        RestoreAll(game.built_constructions.Keys, uid => Construction.Spawn(uid, restored));

        var pets = game.player_characters.Values.SelectMany(player => player.pets.Keys).ToHashSet();
        RestoreAll(game.trained_characters.Keys.Except(pets), uid => Character.Spawn(uid, restored));
        RestoreAll(game.sowed_plants.Keys, uid => Plant.Spawn(uid, restored));
        Regrowth.ReturnToScene();
        RestoreAll(game.spawned_objects.Keys, uid => Spawnable.Spawn(uid, restored));
        RestoreAll(game.dropped_items.Keys, uid => Item.Spawn(uid, restored));
        restored.Add<Homestead>();

        int? entry = game.current_scene == scene ? game.current_entry_index : null;
        game.current_scene = scene;
        onCurtainRise.Raise();
        if (SavedPlayers.Any() || !TheGameplay.Get().isMetaverseScene) PlacePlayers(entry, pets, restored);
        else StartRoutine(() => PlacePlayersWhenKnown(entry, pets, restored));
    }

    // The network has made the avatar at its spawn point; only an exit moves it elsewhere.
    private async Task PlacePlayersWhenKnown(int? entry, HashSet<string> pets, SceneObject restored)
    {
        await Wait.Until(static () => PlayerCharacter.GetFirst() != null);

        // The avatar adds its listeners in its first frame.
        await Wait.NextFrame();
        PlacePlayers(entry > 0 ? entry : null, pets, restored);
    }

    /// <param name="entry">Where the players come in; null leaves them where they stand.</param>
    private void PlacePlayers(int? entry, HashSet<string> pets, SceneObject restored)
    {
        var game = PlayerData.LoadLast();
        foreach (var player in SavedPlayers)
        {
            if (entry is { } index) SpawnPoint.Place(player, index);
            CallPets(game, player, SceneNav.GetCurrentScene());
        }

        RestoreAll(pets, uid => Character.Spawn(uid, restored));
        Begin(game);
    }

    // One thing that cannot be restored keeps no other from it, and stays in the saved game.
    private void RestoreAll(IEnumerable<string> uids, Func<string, SceneThing?> spawn)
    {
        foreach (var uid in uids.ToArray())
        {
            try
            {
                spawn(uid);
            }
            catch (Exception error)
            {
                Log.Exception(error, this);
            }
        }
    }

    /// <summary>Pets wait a step beside their master, wherever they were left.</summary>
    private static void CallPets(PlayerData game, PlayerCharacter player, string scene)
    {
        foreach (var uid in player.Data.pets.Keys)
        {
            var angle = Chance.Shared.Range(0f, MathF.Tau);
            var beside = player.Position + new Vector3(MathF.Cos(angle), 0f, MathF.Sin(angle));
            game.SetCharacterPosition(uid, scene, beside, player.Rotation);
        }
    }

    private void Begin(PlayerData game)
    {
        if (game.IsNewGame())
        {
            game.play_time = 0.01f;
            game.new_day = true;
            onStartNewGame.Raise();
        }

        if (!game.new_day) return;

        game.new_day = false;
        game.day_time = GameData.Get().start_day_time;
        onNewDay.Raise();
    }
}
