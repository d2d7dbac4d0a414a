using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The display of the player who sits at this screen, and the home of their item panels.</summary>
public class PlayerUI : Script
{
    /// <summary>Follows the local player's id, which the server gives only after the avatar stands.</summary>
    public string player_id = "";

    /// <summary>After every selection has ended.</summary>
    public Signal onCancelSelection { get; } = new();

    private static readonly List<PlayerUI> ui_list = Statics.List<PlayerUI>();

    public static List<PlayerUI> GetAll() => ui_list;
    public static PlayerUI? Get() => ui_list.Count > 0 ? ui_list[0] : null;

    /// <summary>Null until the local player has an avatar.</summary>
    public static PlayerUI? GetFirst() => PlayerCharacter.GetFirst() != null ? Get() : null;

    public PlayerCharacter? GetPlayer() => PlayerCharacter.GetFirst();

    protected override void OnCreate() => ui_list.Add(this);
    protected override void OnDestroy() => ui_list.Remove(this);

    protected override void OnFrame()
    {
        var player = GetPlayer();
        if (player != null) player_id = player.player_id;
    }

    public void CancelSelection() => onCancelSelection.Raise();
}
