/*
 * Shows one message of the kill feed and keeps its place among the others. Activating the object
 * makes OnEnable subscribe, announce the line and write its text; deactivating it makes OnDisable
 * unsubscribe and announce that it has gone. A line places itself when it hears its own spawn
 * event, and moves up one place when it hears that another has gone. Each event type holds its own
 * static count, and a line raises both on coming and lowers both on going, so they stay equal.
 */
using System.Numerics;
using Combat;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>A line of the kill feed. It takes the lowest place, and moves up when an older line goes.</summary>
public class UIItemDeathNotification : Poolable
{
    public float offsetY = 100;
    public Label deathNotificationText = null!;
    public string notificationMessage = "";

    private Widget _rectTransform = null!;

    /// <summary>It starts idle.</summary>
    public static UIItemDeathNotification AddTo(Widget column)
    {
        var pill = column.AddPill("").Tall(44).At(Spot.TopRight);
        pill.Object.Add<SeeThroughPanel>();
        // Made inactive before the script is added, so that OnEnable doesn't count and place a
        // line that has nothing to say. The label search below therefore has to include inactive
        // objects.
        pill.Object.SetActive(false);
        return pill.Object.Add<UIItemDeathNotification>(line =>
        {
            line.LifeTime = 4;
            // The pill's height of 44 and a gap of 10.
            line.offsetY = 54;
            line._rectTransform = pill;
            line.deathNotificationText = pill.GetBelow<Label>(inactiveToo: true)!;
            line.deathNotificationText.ReadsTags = true;
            line.deathNotificationText.MaxWidth = 620;
        });
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        // Listening must come before the spawn event is raised, since the line finds its place by
        // hearing that very event.
        EventBus.Listen<DeathNotificationSpawnEvent>(OnLineSpawned);
        EventBus.Listen<DeathNotificationTimeoutEvent>(OnLineGone);
        DeathNotificationSpawnEvent.Trigger(this);
        DeathNotificationTimeoutEvent.AddActiveNotification();
        // The message must be set before the object is activated; after that, a change needs
        // another call of this method.
        SetDisplayNotificationText();
    }

    protected override void OnDisable()
    {
        // Unsubscribing first keeps the line from moving up at its own departure.
        EventBus.StopListening<DeathNotificationSpawnEvent>(OnLineSpawned);
        EventBus.StopListening<DeathNotificationTimeoutEvent>(OnLineGone);
        DeathNotificationTimeoutEvent.Trigger(this);
        DeathNotificationSpawnEvent.RemoveActiveNotification();
    }

    public void SetDisplayNotificationText() => deathNotificationText.Text = notificationMessage;

    private void OnLineSpawned(DeathNotificationSpawnEvent spawned)
    {
        // The third line in use, for example, goes to 54 * 3 = 162 units below the anchor.
        if (spawned.Notification == this) _rectTransform.AnchoredPosition = new Vector2(0, -offsetY * spawned.ActiveNotificationsCount);
    }

    private void OnLineGone(DeathNotificationTimeoutEvent gone)
    {
        // Each line still listening moves, whichever one has gone, so the column closes up
        // properly only when the highest and oldest goes first.
        if (_rectTransform != null) _rectTransform.AnchoredPosition += Vector2.UnitY * offsetY;
    }
}

/// <summary>A line has appeared; the count includes it.</summary>
public record struct DeathNotificationSpawnEvent(UIItemDeathNotification Notification, int ActiveNotificationsCount)
{
    private static int s_count;

    public static void Trigger(UIItemDeathNotification notification) =>
        EventBus.Raise(new DeathNotificationSpawnEvent(notification, ++s_count));

    public static void RemoveActiveNotification() => s_count--;
}

/// <summary>A line has gone; the count is without it.</summary>
public record struct DeathNotificationTimeoutEvent(UIItemDeathNotification Notification, int ActiveNotificationsCount)
{
    private static int s_count;

    public static void Trigger(UIItemDeathNotification notification) =>
        EventBus.Raise(new DeathNotificationTimeoutEvent(notification, --s_count));

    public static void AddActiveNotification() => s_count++;
}
