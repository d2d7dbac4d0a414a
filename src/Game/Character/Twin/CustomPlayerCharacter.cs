using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A player's dressed body in a scene without a saved game. Others move it.</summary>
public class CustomPlayerCharacter : Wearer
{
    private static readonly List<CustomPlayerCharacter> players_list = Statics.List<CustomPlayerCharacter>();
    private static CustomPlayerCharacter? player_first;
    private static CustomPlayerCharacter? player_first_override;

    public CustomPlayerCharacterInventory Inventory { get; private set; } = null!;

    public static List<CustomPlayerCharacter> GetAll() => players_list;

    public static CustomPlayerCharacter? Get(string player_id) => players_list.Find(player => player.player_id == player_id);

    /// <summary>The one that this program plays online; null until the network has identified it.</summary>
    public static CustomPlayerCharacter? GetFirst() => player_first_override == null ? null : player_first_override;

    /// <summary>The one that was made first.</summary>
    public static CustomPlayerCharacter? GetFirstLocal() => player_first == null ? null : player_first;

    public static void SetFirst(CustomPlayerCharacter player) => player_first_override = player;

    public static void RemoveFirst(CustomPlayerCharacter player)
    {
        if (player_first_override == player) player_first_override = null;
    }

    protected override void OnCreate()
    {
        if (player_first == null) player_first = this;
        players_list.Add(this);
        Inventory = Get<CustomPlayerCharacterInventory>()!;
    }

    protected override void OnDestroy() => players_list.Remove(this);
}
