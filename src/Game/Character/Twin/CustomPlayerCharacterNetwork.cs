using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using KorvelEngine.Game;
using Quorrin.Engine;
using MessageType = KorvelEngine.UpdatePlayerStateMessage.MessageType;

namespace KorvelEngine;

/// <summary>
/// Sends account and clothes of a <see cref="CustomPlayerCharacter"/> from its owner to its copies. It uses the messages of <see
/// cref="PlayerCharacterNetwork"/>.
/// </summary>
public class CustomPlayerCharacterNetwork : NetworkComponent, INetworkAuthoritative
{
    // Each makes every game dress a fighter anew.
    private const float SecondsBetweenChecked = 0.25f;

    private CustomPlayerCharacter _playerCharacter = null!;
    private NetworkAuthority _networkAuthority = null!;
    private bool _isAnswerDue;
    private (Peer Owner, UpdatePlayerStateMessage State)? _unchecked;
    private double _nextCheck;

    static CustomPlayerCharacterNetwork() => Statics.OnReset(static () => Check = null);

    /// <summary>
    /// On a server: what the others may see of the state that an owner sends, or null for nothing. Without it, all states are relayed.
    /// </summary>
    public static Func<Peer, UpdatePlayerStateMessage, Task<UpdatePlayerStateMessage?>>? Check { get; set; }

    /// <summary>The account that this avatar shows; null until it is known.</summary>
    public string? PlayerNetworkId { get; private set; }

    /// <summary>A server relays what players wear, and has no avatar of its own.</summary>
    private bool IsServer => _networkAuthority.Locked && _networkAuthority.Authority;

    protected override void OnCreate() => Init();

    public void Init()
    {
        _playerCharacter = Get<CustomPlayerCharacter>()!;
        _networkAuthority = GetAbove<NetworkAuthority>()!;
        Get<Outfit>()!.onUnreportedChange.Add(BroadcastPlayerStateAsync);
    }

    // All requests of a frame get one broadcast reply.
    protected override void OnLateFrame()
    {
        if (_unchecked is { } claim && Time.UnscaledNow >= _nextCheck) StartRoutine(() => SendChecked(claim.Owner, claim.State));
        if (!_isAnswerDue || PlayerNetworkId == null) return;

        _isAnswerDue = false;
        var worn = CustomInventoryData.GetEquip(InventoryType.Equipment, PlayerNetworkId).items.Values;
        SendNetworkMessage(new CustomUpdatePlayerStateMessage(PlayerNetworkId, worn));
    }

    public void OnNetworkAuthorityUpdate(bool authority, HostTimestamp timestamp) => Run(() =>
    {
        Log.Info($"<color=magenta>Player authority = {authority}</color>");
        StopRoutines();

        // A server takes over the fighter of a player who has left, and is nobody itself.
        if (IsServer) return;

        if (authority)
        {
            StartRoutine(BecomeLocalPlayer);
            return;
        }

        _isAnswerDue = false;
        RequestUpdateFromAuthoritivePlayer();
        CustomPlayerCharacter.RemoveFirst(_playerCharacter);
    });

    public async Task SetPlayerCharacterId()
    {
        if ((await SingletonMasterClient.Account()).Result?.id is { Length: > 0 } id) PlayerNetworkId = id;
    }

    /// <summary>The owner sends its state to everybody at the end of this frame, or as soon as the account is known.</summary>
    public void BroadcastPlayerStateAsync() => _isAnswerDue = _networkAuthority.IsOwner;

    public void RequestUpdateFromAuthoritivePlayer() => SendNetworkMessage(new UpdatePlayerStateMessage(MessageType.RequestMessage));

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        var message = UpdatePlayerStateMessage.Read(reader);
        if (message.Type == MessageType.RequestMessage) Run(BroadcastPlayerStateAsync);
        else if (!PlayerCharacterNetwork.IsValidAnswer(message)) return;
        else if (!IsServer) Run(() => ReceiveAnswer(message));
        else if (Check != null && peer == _networkAuthority.Owner) Run(() => _unchecked = (peer, message));
    }

    /// <summary>Everybody may ask, but only the owner's answers go on, and where they are checked only after that.</summary>
    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) =>
        origin == _networkAuthority.Owner && !(IsServer && Check != null)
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

    private void ReceiveAnswer(UpdatePlayerStateMessage answer)
    {
        if (_networkAuthority.IsOwner) return;

        var json = answer.JsonPlayerEquippedItem;
        PlayerNetworkId = answer.PlayerId!;
        Log.Info($"<color=magenta>On update player state {NetworkID}. New id = {PlayerNetworkId}. Inventory = {json}</color>");
        _playerCharacter.player_id = PlayerNetworkId;

        // A copy shows what it receives, not what the records of this process hold under that id.
        _playerCharacter.Inventory.Enabled = false;
        if (WornItems.Read(json) is { } worn) _playerCharacter.Inventory.ShowExactly(WornItems.IdsOf(worn));
    }
}
