/*
 * Builds a small pill with a picture and a count, and keeps it in step with the player's hunt
 * record. AddTo makes it hidden; DiamondQuest brings the first record through
 * GetMinigameDiamondHunterEventData, a claimed diamond hands its record to Show, and UpdateInfo
 * fetches a new one. Each of these ends in Show, which alone decides whether the pill is seen.
 */
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Counts the found diamonds on the player's display, from the start of the hunt on.</summary>
public class DiamondHunterInfo : Script
{
    private static DiamondHunterInfo? s_instance;

    public Label currentInfo = null!;
    public int totalDiamondCount = 7;

    private Row _pill = null!;
    private Image _picture = null!;

    /// <summary>That of the present scene, or null.</summary>
    public static DiamondHunterInfo? Get() => s_instance == null ? null : s_instance;

    public static void AddTo(Widget display) => s_instance = display.AddEdges("Hunt").Object.Add<DiamondHunterInfo>(counter =>
    {
        var pill = counter.Get<Widget>()!.AddRow(12).Named("Diamond counter").Tall(52).At(32, 160);
        pill.Look = Look.Glass;
        pill.Corner = 26;
        pill.Padding = new Sides(14, 0, 22, 0);
        pill.Object.SetActive(false);
        GivesWay.AddTo(pill, () => CraftPanel.IsPageOver(pill));
        counter._pill = pill;
        counter._picture = pill.AddWidget<Image>().Sized(34, 34);
        counter.currentInfo = pill.AddLabel("", TextStyle.Label.WithWeight(Weight.Bold));
    });

    /// <summary>Learns the total, and shows a record if the event runs.</summary>
    public async Task GetMinigameDiamondHunterEventData(ClientMinigameDiamondHunterResponseUserData record)
    {
        var data = (await SingletonMasterClient.GetMinigameDiamondHunterEventData()).Result;
        // Without data or outside the event's dates the pill and the total are left as they were.
        if (data == null || !new EventDates(data.eventStartDate, data.eventEndDate).IsRunning) return;

        // Comes before Show, which writes the total into the text.
        totalDiamondCount = data.totalDiamondCount;
        Show(record);
    }

    /// <summary>
    /// A reply without a record hides the pill.
    /// </summary>
    public void UpdateInfo() => StartRoutine(async () => Show((await SingletonMasterClient.DiamondHunterGetUserData(new())).Result));

    public void Show(ClientMinigameDiamondHunterResponseUserData? record)
    {
        // Null fits neither pattern and so hides the pill; past the next check the record is
        // there.
        _pill.Object.SetActive(record is { finished: true } or { inProgress: true });
        if (!_pill.Object.IsActive) return;

        _picture.Sprite = ItemIcons.Get("diamond");
        // With a total of 7 and three found this reads "3 / 7"; a finished hunt reads "7 / 7"
        // whatever its diamondCount says.
        currentInfo.Text = $"{(record!.finished ? totalDiamondCount : record.diamondCount)} / {totalDiamondCount}";
    }
}
