using KorvelEngine.Game;
using Quorrin.Engine;
using MessageType = KorvelEngine.UpdatePlayerStateMessage.MessageType;

namespace KorvelEngine;

/// <summary>
/// Makes an avatar either the local player, who sends their account and clothes to everybody, or the copy of another player, which
/// requests both.
/// </summary>
public class PlayerCharacterNetwork : NetworkPlayerState
{
    private const float LongestPauseSeconds = 8f;

    private PlayerCharacter _playerCharacter = null!;
    private PlayerCharacterAnim _playerCharacterAnim = null!;
    private PlayerCharacterInventory _playerCharacterInventory = null!;
    private Dictionary<string, string?> _shownUids = [];
    private Routine? _arrival;

    protected override bool IsOurs => Ownership.Authority;

    private static bool IsMenu => TheGameplay.Get().isMenuScene;

    public override void Init()
    {
        base.Init();
        _playerCharacter = Get<PlayerCharacter>()!;
        _playerCharacterAnim = Get<PlayerCharacterAnim>()!;
        _playerCharacterInventory = Get<PlayerCharacterInventory>()!;
        _playerCharacterInventory.onUnreportedChange.Add(BroadcastPlayerState);
        if (!IsMenu) SwitchParts(false);
    }

    protected override UpdatePlayerStateMessage Describe(string playerId)
    {
        Log.Info($"<color=magenta>Send message {NetworkID}: {playerId}</color>");
        var worn = _playerCharacterInventory.EquipData.items.Values.Select(WornItems.Of).ToList();
        return new UpdatePlayerStateMessage(MessageType.ResponseMessage, playerId, Json.Write(worn));
    }

    protected override void OnOwnerChanged(bool isOurs)
    {
        _arrival?.Stop();
        if (isOurs) _arrival = StartRoutine(BecomeLocalPlayer);
        else BecomeCopy();
    }

    private async Task BecomeLocalPlayer()
    {
        if (IsMenu)
        {
            PlayerCharacter.SetFirst(_playerCharacter);
            return;
        }

        await SetPlayerCharacterId();
        SwitchParts(true);
        BroadcastPlayerState();
        PlayerCharacter.SetFirst(_playerCharacter);
    }

    private void BecomeCopy()
    {
        PlayerCharacter.RemoveFirst(_playerCharacter);
        if (IsMenu) return;

        SwitchParts(false);
        RequestUpdateFromAuthoritivePlayer();
    }

    // The owner moves its copies, so nothing here may push them.
    private void SwitchParts(bool on)
    {
        _playerCharacterInventory.Enabled = on;
        _playerCharacterAnim.Enabled = on;
        _playerCharacter.Enabled = on;
        Get<Body>()!.IsKinematic = !on;
    }

    /// <summary>Asks the master server who is signed in, again and again until it answers.</summary>
    public async Task SetPlayerCharacterId()
    {
        for (var pause = 1f; ; pause = MathF.Min(pause * 2, LongestPauseSeconds))
        {
            var reply = await SingletonMasterClient.Account();
            if (reply.Result?.id is { Length: > 0 } id)
            {
                TakeId(id);
                return;
            }

            PlayerMessage.ShowBad("Your account could not be loaded. Trying again...");
            await Wait.UnscaledSeconds(pause);
        }
    }

    private void TakeId(string id)
    {
        _playerCharacter.player_id = id;
        PlayerNetworkId = id;
    }

    /// <summary>The owner sends its state to everybody at the end of this frame, or as soon as the account is known.</summary>
    public void BroadcastPlayerState() => AnswerSoon();

    /// <summary>
    /// A region server sends a change only after the master server has stored it. By then the owner may have sent that it wears another
    /// piece of the same kind, which stays.
    /// </summary>
    public void ShowChange(string item_id, string? uid, bool equipped)
    {
        if (equipped)
        {
            _shownUids[item_id] = uid;
            _playerCharacterInventory.EquipAddedItem(item_id);
        }
        else if ((_shownUids.GetValueOrDefault(item_id) ?? uid) == uid)
        {
            _playerCharacterInventory.UnequipRemovedItem(item_id);
        }
    }

    protected override void Show(string playerId, List<WornItem>? worn)
    {
        TakeId(playerId);
        if (worn == null) return;

        _shownUids = worn.ToDictionary(entry => entry.item_id!, entry => entry.uid);
        _playerCharacterInventory.ShowExactly(WornItems.IdsOf(worn));
    }
}
