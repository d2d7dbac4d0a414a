using Combat;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>The kill feed. When all its lines are in use, the oldest makes room.</summary>
public class UIPanelDeathNotification : ScreenController, IBattleScreen
{
    /// <summary>Makes an idle line in a column.</summary>
    public Func<Widget, UIItemDeathNotification> templateDeathNotification = UIItemDeathNotification.AddTo;

    private const int Lines = 5;
    private const string Killer = "<color=#ffb4a8>";
    private const string Victim = "<color=#cfcfcf>";

    private UIItemDeathNotification[] _lines = [];
    private int _next;

    public void Compose(Widget sheet)
    {
        var column = sheet.AddEdges().AddWidget<Widget>("Kill feed").Sized(0, 0).At(Spot.TopRight, BattleScreens.Margin, 56);
        _lines = [.. Enumerable.Range(0, Lines).Select(_ => templateDeathNotification(column))];
    }

    protected override void OnCreate() => EventBus.Listen<DamageTakenEvent>(this, OnDamageTaken);

    /// <param name="message">May hold colour tags.</param>
    public void SpawnDeathNotification(string message)
    {
        var line = _lines[_next];
        _next = (_next + 1) % Lines;
        line.Release();
        line.notificationMessage = message;
        line.Object.SetActive(true);
    }

    private void OnDamageTaken(DamageTakenEvent hit)
    {
        if (hit.Affected == null || hit.CurrentHealth > 0) return;

        var victim = $"{Victim}{NameOf(hit.Affected.Object)}</color>";
        SpawnDeathNotification(hit.Instigator != null && hit.Instigator.Has<Fighter>()
            ? $"{Killer}{NameOf(hit.Instigator)}</color> {Languages.Translate("defeated")} {victim}"
            : $"{victim} {Languages.Translate("is defeated")}");
    }

    // A name must not bring tags of its own.
    private static string NameOf(SceneObject fighter) =>
        fighter.Get<CharacterUsername>()!.username?.Replace('<', '‹') ?? Languages.Translate("Somebody");
}
