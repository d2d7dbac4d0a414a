/*
 * Builds the menu's widgets and puts a MenuCanvasAnimation and its Animator on the same object.
 * The tiles call that script's methods, which play the clips of the shared plan by name. Each clip
 * moves the stage called "Tiles", so clip names and stage name have to agree between plan, script
 * and widgets.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Interface;
using Curve = Quorrin.Engine.Interface.Curve;

namespace Quorrin.ItemMaker;

/// <summary>The screen of "Item Maker Menu": two tiles beside a painter at her easel.</summary>
public static class StudioMenuScreen
{
    private const string Tiles = "Tiles";

    // The tiles come in from the left, and go there again.
    private static readonly AnimationPlan s_plan = MakePlan();

    public static void Add(MaterialManager materials)
    {
        var edges = StudioScreen.Add(isMenu: true);
        var menu = edges.Object.Add<MenuCanvasAnimation>();
        menu.materialManager = materials;
        menu.ANMtor = edges.Object.Add<Animator>(animator => animator.Plan = s_plan);

        edges.AddTitle("Item maker", menu.OnQuit);
        var tiles = edges.AddStage(Tiles).AddColumn(28).At(Spot.Left, 140);
        AddTile(tiles, "Paint an item", "Choose a model and make it yours", "paint_pots", menu.OnItemEditor, Look.Primary);
        AddTile(tiles, "Wardrobe", "Try it on, pose, take a photo", "wardrobe", menu.OnWardrobe, Look.Card);

        // Shares the tiles' spot and stays hidden until the script shows it, 0.5 s after a press;
        // by then the 0.45 s slide has cleared the place.
        menu.LoadingPopup = edges.AddPill("One moment…", Icons.Reload).At(Spot.Left, 140).Object;
        menu.LoadingPopup.SetActive(false);
    }

    private static void AddTile(Widget tiles, string name, string about, string model, Action clicked, Look look)
    {
        var tile = tiles.AddTile(30, 8, clicked).Sized(600, 200).Named(name);
        tile.Look = look with { Lip = 8 };

        var disc = tile.AddWidget<Panel>("Picture").Sized(152, 152).At(Spot.Left, 24);
        disc.Look = new Look(look == Look.Primary ? Palette.Milk : Accent.Goods.Tint, default, 0);
        disc.Corner = 76;
        disc.AddWidget<Image>().Fill(20).Sprite = ItemIcons.Get(model);

        // The disc ends at 24 + 152 = 176, so texts from 202 to 578 keep clear of it and of the
        // tile's edge at 600.
        tile.AddColumn(6, texts =>
        {
            texts.AddLabel(name, TextStyle.Heading2);
            texts.AddLabel(about).MaxLines = 2;
        }).Wide(376).At(Spot.Left, 202);
    }

    private static AnimationPlan MakePlan()
    {
        var plan = new AnimationPlan();
        var layer = plan.AddLayer("Menu");
        layer.Add("StartScene", Slide(time => -800 * (1 - Curve.Pop.At(time))));
        layer.Add("PressButton", Slide(time => -1100 * Curve.Leave.At(time)));
        return plan;
    }

    /// <summary>
    /// Samples the movement at 16 even steps. The function gets the fraction of the clip, not
    /// seconds: i = 5 asks for 1/3 and sets its key at 0.15 s.
    /// </summary>
    private static Clip Slide(Func<float, float> xAt)
    {
        const float seconds = 0.45f;
        var times = Enumerable.Range(0, 16).Select(i => i / 15f).ToArray();
        var track = new BoneTrack
        {
            Bone = Tiles,
            PositionTimes = new KeyTimes(Array.ConvertAll(times, time => time * seconds)),
            Positions = Array.ConvertAll(times, time => new Vector3(xAt(time), 0, 0)),
        };
        return new Clip { Seconds = seconds, Tracks = [track] };
    }
}
