/*
 * Builds the start screen: settings, analytics, the sea cover with its progress display, the
 * bundle loader and the gate that decides whether loading begins. The order in Build matters,
 * because AddMiddle hangs its bar and texts on the loader, and the gate then needs both the loader
 * and the hint label that AddMiddle returns. When the gate raises Stopped, ShowIsland replaces the
 * cover with the backdrop and a second logo.
 */
using KorvelEngine.Analytics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The first thing that players see: the sea, the name of the game, and a hint while everything else is fetched.</summary>
[Scene(Name)]
public class StartScene : Scene
{
    public const string Name = "Start";

    /// <summary>
    /// The first hint is shown at once by AddMiddle. The gate starts at index 0 and steps before it
    /// shows, so its first change brings the second hint.
    /// </summary>
    private static readonly string[] s_hints =
    [
        "Hens lay where they feel at home. Give them a fence and some quiet.",
        "Rain waters your field for you. Sprinklers never forget to.",
        "Milk goes bad, but the bottle stays.",
        "Two stacks of the same thing fit into one slot. Drop one on the other.",
        "Wolves are shy of fire. Marshmallows are not.",
        "Fill a bottle at any well. It is free.",
        "A wave costs nothing. Try it on a stranger.",
    ];

    protected override void Build()
    {
        Add<SettingsController>("Graphics level");
        Add<Analytics.Analytics>("Minutes played").Object.Add<AdvancedAnalytics>();

        HomeBackdrop.Prepare();   // the server takes a moment to answer
        QuitCanvas.Add();

        var canvas = Add<Canvas>("Canvas");
        canvas.Accent = Accent.Home;
        var cover = canvas.AddWidget<Panel>("Sea").Fill();
        cover.Look = new Look(Palette.Sea, default, 0);

        var loader = Add("Bundles").Add<AssetBundlesManager>(manager => manager.ReadArguments());
        var hint = AddMiddle(cover.AddStage(), loader);
        var logo = canvas.AddStage().AddWidget<Logo>().Tall(132).At(64, 48);
        // The cover has a logo of its own; this one waits until ShowIsland takes the cover away.
        logo.Object.SetActive(false);
        Add("Gate").Add<AssetBundlesLoadingCanvas>(gate =>
        {
            // The gate's OnCreate reads the loader and the label, so both are set in this
            // initializer.
            gate.assetBundlesManager = loader;
            gate.textDisplay = hint;
            gate.contents = [.. s_hints.Select(Languages.Translate)];
            gate.Stopped.Add(() => ShowIsland(cover, logo));
        });
    }

    // Who has to stay outside may at least look at it.
    private static void ShowIsland(Widget cover, Widget logo)
    {
        SceneObject.Compose(HomeBackdrop.AddSignIn);
        cover.Object.SetActive(false);
        logo.Object.SetActive(true);
    }

    private static Label AddMiddle(Widget stage, AssetBundlesManager loader)
    {
        var middle = stage.AddColumn().At(Spot.Center);
        middle.AddWidget<Logo>().Tall(132).Aligned(Align.Center);
        loader.bar = middle.AddWidget<Bar>().Sized(480, 22).Aligned(Align.Center).After(48);
        loader.bar.FillAmount = 0;
        loader.bar.Color = Palette.Sun;
        loader.txtPercentage = AddLine(middle, TextStyle.SmallStrong, 14);
        loader.txtBundleCount = AddLine(middle, TextStyle.Small, 4);

        var hint = AddLine(middle, TextStyle.Body, 40);
        hint.Text = Languages.Translate(s_hints[0]);
        return hint;
    }

    private static Label AddLine(Column column, TextStyle style, float gap)
    {
        // The height comes from the style and not from the text, so a line that starts empty
        // already takes up its room.
        var line = column.AddLabel("", style).Tall(style.Line).After(gap).Aligned(Align.Center);
        line.TextAlign = TextAlign.Center;
        return line;
    }
}
