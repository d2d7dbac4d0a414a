using Combat;
using Combat.Addons;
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

    protected override void OnCreate()
    {
        EventBus.Listen<DamageTakenEvent>(this, OnDamageTaken);
        EventBus.Listen<FighterLeftEvent>(this, left => SpawnDeathNotification(Tell(left.Fighter, "has left")));
        EventBus.Listen<CharacterDeathEvent>(this, _ => TellLastOneStanding());
    }

    /// <param name="message">May hold colour tags.</param>
    public void SpawnDeathNotification(string message)
    {
        var line = _lines[_next];
        _next = (_next + 1) % Lines;
        line.Release();
        line.notificationMessage = message;
        line.Object.SetActive(true);
    }

    /// <summary>For a window that covers the fighters: from now on a line stays until a newer one needs its place.</summary>
    public void KeepLines()
    {
        foreach (var line in _lines)
        {
            line.LifeTime = 0;
            line.Get<SeeThroughPanel>()!.Destroy();
            line.Get<Widget>()!.Alpha = 1;
        }
    }

    private static string Tell(Fighter fighter, string deed) => $"{Victim}{NameOf(fighter.Object)}</color> {Languages.Translate(deed)}";

    private void TellLastOneStanding()
    {
        var standing = Fighter.All.Where(fighter => !fighter.IsDead).Take(2).ToList();
        if (standing.Count == 1) SpawnDeathNotification(Tell(standing[0], "wins the battle"));
    }

    private void OnDamageTaken(DamageTakenEvent hit)
    {
        if (hit.Affected == null || hit.CurrentHealth > 0) return;

        SpawnDeathNotification(hit.Instigator != null && hit.Instigator.Has<Fighter>()
            ? $"{Killer}{NameOf(hit.Instigator)}</color> {Languages.Translate("defeated")} {Victim}{NameOf(hit.Affected.Object)}</color>"
            : Tell(hit.Affected, "is defeated"));
    }

    // A name must not bring tags of its own.
    private static string NameOf(SceneObject fighter) =>
        fighter.Get<CharacterUsername>()!.username?.Replace('<', '‹') ?? Languages.Translate("Somebody");
}
