namespace Corvane.Netcode.Messages;

/// <summary>The identities that games and region servers agree on. Everything else gets one when it is spawned.</summary>
public static class NetworkIds
{
    public const uint PlayerAuthenticator = 1001;
    public const uint InventoryUpdater = 1002;
    public const uint MapUpdater = 1003;
    public const uint PlayerSpawner = 1004;
    public const uint Chat = 1005;
    public const uint Username = 1006;
    public const uint Action = 1007;

    public const uint WorldSpawners = 1100;
    public const uint AvatarSpawner = 1101;

    /// <summary>One for each item that is a pet, counted up from here in the order of the content.</summary>
    public const uint FirstEquipmentSpawner = 1200;

    /// <summary>One for each template of somebody who lives on the island, counted up from here.</summary>
    public const uint FirstNpcSpawner = 1400;

    public const uint LastNpcSpawner = 1499;

    public const uint Room = 1501;
    public const uint RoomManager = 1502;

    public const uint BallAuthority = 1600;
    public const uint BallTransform = 1601;
    public const uint ScoreBoard = 1603;

    public const uint BattlePlayers = 1700;

    /// <summary>Its spawners take the numbers below it, down to 2800.</summary>
    public const uint SpawnerHelper = 3000;

    public const uint Registrar = 191898903;

    /// <summary>Whether it is one of these, or kept free for one: no copy may have it.</summary>
    public static bool IsAgreed(uint id) => id is <= SpawnerHelper or Registrar;
}
