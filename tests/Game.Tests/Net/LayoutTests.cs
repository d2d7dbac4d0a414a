/*
 * Compares the tables in NetworkLayouts with what the game really builds. One test puts up the
 * shared world and checks the prefabs of its spawners and the network components under the
 * scoreboard's root; the other checks the services of WorldNetwork. KindOf translates a live
 * component into the kind that the tables use. Whoever adds, removes or reorders network
 * components in a prefab has to change its table as well.
 */
using System.Numerics;
using Corvane.Netcode.Messages;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using KorvelEngine;
using KorvelEngine.Editor;
using KorvelEngine.Game;

namespace Quorrin.Game.Tests.Net;

/// <summary>A region server drops what does not fit its tables, so players would miss it.</summary>
public class LayoutTests
{
    [Fact]
    public void Region_servers_know_the_components_of_all_that_the_shared_world_spawns()
    {
        using var world = new NetworkWorld();
        GameModels.OpenWorks();
        world.Add<TheGameplay>().isMetaverseScene = true;
        SoccerPitch.Add(Vector3.Zero);
        MetaverseSpawners.Add(AvatarTemplates.Player);
        IslandFolk.Add(new SceneObject("Grid").Add<MakeGrid>());

        var spawners = Find.All<NetworkSpawner>();
        // Whole-number division sorts identities by hundreds, so 301 and 345 would both fall into
        // group 3. The lowest of each group must be a known start. This also proves that there are
        // spawners, as Assert.All passes on an empty list.
        Assert.Equal([NetworkIds.AvatarSpawner, NetworkIds.FirstEquipmentSpawner, NetworkIds.FirstNpcSpawner],
            spawners.Select(spawner => spawner.NetworkID.Value).GroupBy(id => id / 100).Select(ids => ids.Min()).Order());
        Assert.All(spawners, spawner => Assert.Equal(
            NetworkLayouts.OfSpawner(spawner.NetworkID.Value),
            spawner.Prefab!.Prototype.GetAllBelow<NetworkComponent>(inactiveToo: true).Where(part => part is not NetworkPrefab)
                .Select(KindOf)));
        Assert.All(Find.All<NetworkComponent>().Where(part => part.Object.Root == Find.First<ScoreBoard>()!.Object.Root),
            part => Assert.Equal(KindOf(part), NetworkLayouts.OfSceneObject(part.NetworkID.Value)));
    }

    [Fact]
    public void Region_servers_know_every_service_of_the_shared_world()
    {
        using var world = new NetworkWorld();
        Assert.All(WorldNetwork.Build().GetAllBelow<NetworkComponent>(),
            service => Assert.NotEqual(ComponentKind.Silent, NetworkLayouts.OfSceneObject(service.NetworkID.Value)));
    }

    /// <summary>
    /// Reflection finds the most derived OnNetworkMessage. If NetworkComponent itself still
    /// declares it, the type never overrode it and counts as Silent. The named types come first, or
    /// they would end up in these last two kinds.
    /// </summary>
    private static ComponentKind KindOf(NetworkComponent component) => component switch
    {
        NetworkAuthority => ComponentKind.Authority,
        NetworkTransform => ComponentKind.Transform,
        NetworkAnimator => ComponentKind.Animator,
        PlayerCharacterNetwork => ComponentKind.PlayerState,
        PlayerCharacterDespawner => ComponentKind.KeepAlive,
        _ => component.GetType().GetMethod(nameof(NetworkComponent.OnNetworkMessage))!.DeclaringType == typeof(NetworkComponent)
            ? ComponentKind.Silent
            : ComponentKind.Other,
    };
}
