using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using KorvelEngine.Game;
using Quorrin.Engine;
using MessageType = KorvelEngine.UpdatePlayerStateMessage.MessageType;

namespace KorvelEngine;

/// <summary>Tells the copies of a <see cref="CustomPlayerCharacter"/> who it is and what it wears.</summary>
public class CustomPlayerCharacterNetwork : NetworkPlayerState
{
    // Each makes every game dress a fighter anew.
    private const float SecondsBetweenChecked = 0.25f;

    private CustomPlayerCharacter _playerCharacter = null!;
    private (Peer Owner, UpdatePlayerStateMessage State)? _unchecked;
    private double _nextCheck;

    static CustomPlayerCharacterNetwork() => Statics.OnReset(static () => Check = null);

    /// <summary>
    /// On a server: what the others may see of the state that an owner sends, or null for nothing. Without it, all states are relayed.
    /// </summary>
    public static Func<Peer, UpdatePlayerStateMessage, Task<UpdatePlayerStateMessage?>>? Check { get; set; }

    protected override bool IsOurs => Ownership.IsOwner;

    /// <summary>A server relays what players wear, and has no avatar of its own.</summary>
    private bool IsServer => Ownership.Locked && Ownership.Authority;

    public override void Init()
    {
        base.Init();
        _playerCharacter = Get<CustomPlayerCharacter>()!;
        Get<Outfit>()!.onUnreportedChange.Add(BroadcastPlayerStateAsync);
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (_unchecked is { } claim && Time.UnscaledNow >= _nextCheck) StartRoutine(() => SendChecked(claim.Owner, claim.State));
    }

    protected override UpdatePlayerStateMessage Describe(string playerId) => new CustomUpdatePlayerStateMessage(
        playerId, CustomInventoryData.GetEquip(InventoryType.Equipment, playerId).items.Values);

    protected override void OnOwnerChanged(bool isOurs)
    {
        StopRoutines();

        // A server takes over the fighter of a player who has left, and is nobody itself.
        if (IsServer) return;

        if (isOurs)
        {
            StartRoutine(BecomeLocalPlayer);
            return;
        }

        RequestUpdateFromAuthoritivePlayer();
        CustomPlayerCharacter.RemoveFirst(_playerCharacter);
    }

    public async Task SetPlayerCharacterId()
    {
        if ((await SingletonMasterClient.Account()).Result?.id is { Length: > 0 } id) PlayerNetworkId = id;
    }

    /// <summary>The owner sends its state to everybody at the end of this frame, or as soon as the account is known.</summary>
    public void BroadcastPlayerStateAsync() => AnswerSoon();

    protected override void OnAnswer(Peer peer, UpdatePlayerStateMessage answer)
    {
        if (!IsServer) base.OnAnswer(peer, answer);
        else if (Check != null && peer == Ownership.Owner) Run(() => _unchecked = (peer, answer));
    }

    /// <summary>Everybody may ask, but only the owner's answers go on, and where they are checked only after that.</summary>
    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) =>
        origin == Ownership.Owner && !(IsServer && Check != null)
        || UpdatePlayerStateMessage.Read(reader).Type == MessageType.RequestMessage;

    private async Task SendChecked(Peer owner, UpdatePlayerStateMessage claim)
    {
        _unchecked = null;
        _nextCheck = Time.UnscaledNow + SecondsBetweenChecked;
        if (await Check!(owner, claim) is { } state) SendNetworkMessage(state, [.. GetNetworkSendPeers().Where(peer => peer != owner)]);
    }

    private async Task BecomeLocalPlayer()
    {
        await SetPlayerCharacterId();
        BroadcastPlayerStateAsync();
        CustomPlayerCharacter.SetFirst(_playerCharacter);
    }

    protected override void Show(string playerId, List<WornItem>? worn)
    {
        _playerCharacter.player_id = playerId;

        // A copy shows what it receives, not what the records of this process hold under that id.
        _playerCharacter.Inventory.Enabled = false;
        if (worn != null) _playerCharacter.Inventory.ShowExactly(WornItems.IdsOf(worn));
    }
}
