using Corvane.Scene.Components;
using KorvelEngine.ChatSystem;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Something that one player does with another. Each of the two plays their half; no item or record changes.</summary>
public abstract class SocialAction : SAction
{
    /// <summary>The time in which the actor walks up.</summary>
    public const float ApproachSeconds = 1f;

    /// <summary>In the order of the menu.</summary>
    public static readonly IReadOnlyList<SocialAction> All =
    [
        new ActionHighFive(), new ActionHug(), new ActionHandshake(), new ActionChestBump(), new ActionGift(), new ActionConsole(),
        new ActionPush(),
    ];

    /// <summary>This and the next are triggers of the animation.</summary>
    public string SenderAction { get; }

    public string ReceiverAction { get; }

    /// <summary>From the click until the actor may move again.</summary>
    public float Seconds { get; }

    protected SocialAction(string name, Icon icon, string senderAction, string receiverAction, float playSeconds)
    {
        title = name;
        iconAction = icon;
        SenderAction = senderAction;
        ReceiverAction = receiverAction;
        Seconds = ApproachSeconds + playSeconds;
    }

    /// <summary>Null for a pair of names that is none of ours.</summary>
    public static SocialAction? Of(IActionMessage message) => All.FirstOrDefault(action =>
        action.SenderAction == message.MessageSenderAction && action.ReceiverAction == message.MessageReceiverAction);

    /// <summary>Lets an avatar of the shared world offer all of them and take part.</summary>
    public static void AddTo(SceneObject avatar)
    {
        var actions = avatar.Get<Selectable>()!.actions;
        actions.AddRange(All);
        actions.Add(new ActionGreetLater());
        avatar.Add<PlayerActionSystemListener>();
    }

    public override bool CanDoAction(PlayerCharacter character, Selectable select) =>
        PlayerActionSystemListener.CanMeet(character.Get<PlayerActionSystemListener>(), select.Get<PlayerActionSystemListener>());

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        if (!CanDoAction(character, select))
        {
            // The menu was open for a while.
            ActionGreetLater.Explain(character, select);
            return;
        }

        var netcode = NetcodeComponentManager.GetNetcodeComponent<NetcodeAction>();
        var sender = character.Get<NetworkAuthority>();
        var receiver = select.Get<NetworkAuthority>();
        if (netcode == null || sender == null || receiver == null) return;

        netcode.SendActionMessage(sender.NetworkID, SenderAction, ReceiverAction, receiver.NetworkID);
    }
}

public sealed class ActionHighFive() : SocialAction("High five", Icons.Hand, "HighFive", "HighFive", 1.5f);

public sealed class ActionHug() : SocialAction("Hug", Icons.Heart, "Hug", "Hug", 3.5f);

public sealed class ActionHandshake() : SocialAction("Shake hands", Icons.Friends, "HandshakeGive", "HandshakeTake", 2f);

public sealed class ActionChestBump() : SocialAction("Chest bump", Icons.Spark, "ChestBump", "ChestBump", 2.5f);

public sealed class ActionGift() : SocialAction("Give a present", Icons.Gift, "GiftGive", "GiftTake", 3.5f);

public sealed class ActionConsole() : SocialAction("Comfort", Icons.Smile, "Console", "BeConsoled", 5.5f);

public sealed class ActionPush() : SocialAction("Push", Icons.Dash, "Push", "Pushed", 1.5f);

/// <summary>Says why there is nothing to do with somebody just now.</summary>
public sealed class ActionGreetLater : ActionExplain
{
    public ActionGreetLater() => title = "Greet";

    public static void Explain(PlayerCharacter character, Selectable select)
    {
        var partner = select.Get<PlayerActionSystemListener>();
        if (character.Get<PlayerActionSystemListener>().IsAlive(out var own) && partner != null)
            PlayerMessage.Show(PlayerActionSystemListener.ExplainRefusal(own, partner));
    }

    public override void DoAction(PlayerCharacter character, Selectable select) => Explain(character, select);
}
