using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A player's dressed body in a scene without a saved game. Others move it.</summary>
public class CustomPlayerCharacter : Wearer
{
    private static readonly List<CustomPlayerCharacter> s_playersList = Statics.List<CustomPlayerCharacter>();
    private static CustomPlayerCharacter? s_playerFirst;
    private static CustomPlayerCharacter? s_playerFirstOverride;

    public CustomPlayerCharacterInventory Inventory { get; private set; } = null!;

    public static List<CustomPlayerCharacter> GetAll() => s_playersList;

    public static CustomPlayerCharacter? Get(string player_id) => s_playersList.Find(player => player.player_id == player_id);

    /// <summary>The one that this program plays online; null until the network has identified it.</summary>
    public static CustomPlayerCharacter? GetFirst() => s_playerFirstOverride == null ? null : s_playerFirstOverride;

    /// <summary>The one that was made first.</summary>
    public static CustomPlayerCharacter? GetFirstLocal() => s_playerFirst == null ? null : s_playerFirst;

    public static void SetFirst(CustomPlayerCharacter player) => s_playerFirstOverride = player;

    public static void RemoveFirst(CustomPlayerCharacter player)
    {
        if (s_playerFirstOverride == player) s_playerFirstOverride = null;
    }

    protected override void OnCreate()
    {
        if (s_playerFirst == null) s_playerFirst = this;
        s_playersList.Add(this);
        Inventory = Get<CustomPlayerCharacterInventory>()!;
    }

    protected override void OnDestroy() => s_playersList.Remove(this);
}
