/*
 * Shows one page at a time beside a card with switches for page, hour and picture quality.
 * ListPages fills _pages with names and builders, and the index in that list is also the value of
 * the drop-down. Open destroys the old page and builds the new one, which brings its own camera,
 * while the card and the outdoor light stay. The switches write straight into Cameras.Quality, so
 * an effect holds for the pages that follow too.
 */
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Samples;

/// <summary>
/// Every model and every movement of people, and a village to walk through, in the light of any hour and with any effects.
/// </summary>
[Scene("Gallery")]
public class Gallery : Scene
{
    private const string Village = "Village";
    private const float Dusk = 18.6f;
    private const int MovesOnPage = 18;

    private static readonly string[] s_levels = ["Low", "Medium", "High", "Ultra"];

    /// <summary>
    /// The order counts: ChooseLevel pairs entry i with _switches[i], which AddEffects fills in
    /// this same order.
    /// </summary>
    private static readonly (string Name, Func<Quality, bool> IsOn, Action<bool> Set)[] s_effects =
    [
        ("Shadows", quality => quality.HasShadows, on => Cameras.Quality.HasShadows = on),
        ("Occlusion", quality => quality.HasOcclusion, on => Cameras.Quality.HasOcclusion = on),
        ("Rich light", quality => quality.HasRichLight, on => Cameras.Quality.HasRichLight = on),
        ("Mirror", quality => quality.HasMirror, on => Cameras.Quality.HasMirror = on),
        ("Samples", quality => quality.HasSamples, on => Cameras.Quality.HasSamples = on),
        ("Bloom", quality => quality.HasBloom, on => Cameras.Quality.HasBloom = on),
        ("Far blur", quality => quality.HasFarBlur, on => Cameras.Quality.HasFarBlur = on),
        ("Exposure", quality => quality.HasAutoExposure, on => Cameras.Quality.HasAutoExposure = on),
        ("Grading", quality => quality.HasGrading, on => Cameras.Quality.HasGrading = on),
        ("Smooth edges", quality => quality.HasSmoothEdges, on => Cameras.Quality.HasSmoothEdges = on),
    ];

    /// <summary>
    /// The village must stay first, since Build gives page 0 the light of dusk and falls back to
    /// it.
    /// </summary>
    private readonly List<(string Name, Func<SceneObject> Build)> _pages = [(Village, GalleryVillage.Add), ("Garden", GalleryGarden.Add)];
    private readonly List<Toggle> _switches = [];
    private SceneObject? _page;

    protected override void Build()
    {
        ListPages();
        // An unknown or missing name gives -1, which becomes 0, the village.
        var first = Math.Max(0, _pages.FindIndex(page => page.Name == App.GetArgument("--page")));
        var outdoors = Outdoors.Add(first == 0 ? Dusk : 15);
        var card = Add<Canvas>("Canvas").AddEdges().AddCard(380).At(Spot.TopRight, 24, 24);
        AddPageChoice(card, first);
        AddClock(card, outdoors);
        AddEffects(card);
        Open(first);
    }

    private void ListPages()
    {
        // With 40 clips there are three pages, of 18, 18 and 4.
        var moves = GameModels.Get("moves")!.Clips.Select(clip => clip.Name).Chunk(MovesOnPage);
        // Only the builder is stored here, so a page costs nothing until Open calls it.
        foreach (var (i, clips) in moves.Index()) _pages.Add(($"Moves {i + 1}", () => GalleryShelf.AddMoves(clips)));
        foreach (var (family, models) in GameModels.GetFamilies()) _pages.Add((family, () => GalleryShelf.AddModels(models)));
    }

    private void Open(int page)
    {
        // Nothing stands yet at the first call, which comes from Build.
        if (_page != null) _page.Destroy();
        _page = _pages[page].Build();
    }

    private void AddPageChoice(Column card, int first)
    {
        var choice = card.AddWidget<DropDown>("Page").WithOptions([.. _pages.Select(page => page.Name)]);
        // Set before Open is added to Changed; Build opens the first page itself once the card is
        // done.
        choice.SetSilently(first);
        choice.Changed.Add(Open);
        card.AddRow(12, row =>
        {
            // The buttons only set the value, and the page follows through Changed. Adding Count -
            // 1 goes one back without falling below 0: of 10 pages, 0 leads to 9.
            row.AddButton("Back", () => choice.Value = (choice.Value + _pages.Count - 1) % _pages.Count).Growing();
            row.AddButton("Next", () => choice.Value = (choice.Value + 1) % _pages.Count).Growing();
        }).After(12);
    }

    private static void AddClock(Column card, Outdoors outdoors)
    {
        var clock = card.AddWidget<Slider>("Hour").After(16);
        clock.Max = 24;
        // The fraction is cut off, not rounded: 18.6 reads 18 h.
        clock.Format = hour => $"{(int)hour} h";
        clock.SetSilently(outdoors.Hour);
        clock.Changed.Add(hour => outdoors.FixedHour = hour);
    }

    private void AddEffects(Column card)
    {
        var level = card.AddWidget<DropDown>("Level").WithOptions(s_levels).After(16);
        // Gives -1 when the current quality equals none of the four levels, as after a single
        // effect was switched.
        level.SetSilently(Array.FindIndex(s_levels, name => Quality.Named(name) == Cameras.Quality));
        level.Changed.Add(ChooseLevel);
        foreach (var (name, isOn, set) in s_effects)
        {
            var row = card.AddRow().After(8);
            row.AddLabel(name);
            row.AddSpace();
            var toggle = row.AddWidget<Toggle>($"{name} switch");
            toggle.SetSilently(isOn(Cameras.Quality));
            toggle.Changed.Add(set);
            _switches.Add(toggle);
        }
    }

    /// <summary>
    /// A level replaces the whole quality, and with it the effects switched one by one. The
    /// switches are then set silently, so that they show the new state without writing it back.
    /// </summary>
    private void ChooseLevel(int level)
    {
        Cameras.Quality = Quality.Named(s_levels[level])!.Value;
        for (var i = 0; i < s_effects.Length; i++) _switches[i].SetSilently(s_effects[i].IsOn(Cameras.Quality));
    }
}
