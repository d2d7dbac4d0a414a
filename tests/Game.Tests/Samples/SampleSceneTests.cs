/*
 * Operates the sample scenes through buttons, keys and the pointer, and checks what their texts,
 * positions and lists show afterwards. The constructor registers the scenes of the samples'
 * assembly; Open then loads one, plays it briefly and returns the component under test. The
 * database test has its own loader, ListUsers, because it has to wait for a result that arrives
 * later.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Old;
using KorvelEngine.Samples;
using Quorrin.Engine.Interface;

namespace Quorrin.Game.Tests.Samples;

public sealed class SampleSceneTests : IDisposable
{
    private readonly TestWorld _world = new();

    public SampleSceneTests()
    {
        GameModels.OpenWorks();
        Scenes.AddAll(typeof(TradingChart).Assembly);
    }

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// Both rows start from 997 after opening at 150 with volume 3: 997 + 3 × (149.5 − 150) =
    /// 995.5, and 997 + 3 × (150 − 140.125) = 1026.625, shown as 1026.62.
    /// </summary>
    [Theory]
    [InlineData("Buy", 149.5f, "$995.5")]
    [InlineData("Sell", 140.125f, "$1026.62")]
    public void A_closed_position_changes_the_capital_by_the_last_valid_volume(string trade, float closedAt, string capital)
    {
        var market = Open<GenerateDataStream>("Trading Chart");
        // The last two inputs are no numbers, so the volume stays at 3.
        foreach (var volume in (string[])["3", "", "many"]) market.input_Volume_txt.Text = volume;
        market.y_value = 150;
        market.updateTradingValues();

        Click(trade);
        market.y_value = closedAt;
        Click("Close the position");
        // The second click must change nothing, or the profit would be counted twice.
        Click("Close the position");
        Assert.Equal((capital, "$0"), (market.capital_txt.Text, market.benefit_txt.Text));
    }

    [Fact]
    public void The_chart_gains_a_candle_in_about_ten_seconds_and_fits_them_all_into_its_new_size()
    {
        var market = Open<GenerateDataStream>("Trading Chart");
        _world.Play(9.5f);
        Assert.Equal("200 ticks", market.subtitle.Text);
        _world.Play(1.5f);
        Assert.Equal("201 ticks", market.subtitle.Text);

        var chart = market.Get<Widget>()!.Fill(200);
        _world.Play(0.1f);
        var parts = Find.All<OverLine>().ConvertAll(part => part.Get<Widget>()!.ScreenArea);
        // Each candle consists of two parts, so 201 candles give 402.
        Assert.Equal(2 * 201, parts.Count);
        Assert.Equal(2 * 202, market.lines.Object.ChildCount);
        Assert.Equal(chart.ScreenArea.Right, parts.Max(part => part.Center.X), 1f);
        Assert.Equal(chart.ScreenArea.Bottom, parts.Max(part => part.Bottom), 2f);

        InputFeed.MovePointer(market.goOpenClose[7].Get<Widget>()!.ScreenArea.Center);
        _world.Play(0.1f);
        var high = MathF.Round(MathF.Max(market.y_Open_value[7], market.y_Close_value[7]));
        Assert.Equal($"${high}", market.goOpenClose[7].GetBelow<Label>()!.Text);
    }

    [Fact]
    public void The_carousel_snaps_to_the_nearest_level_after_a_drag_and_goes_to_a_clicked_one()
    {
        var swipe = Open<Swipe>("Small Scripts");
        var view = swipe.scrollbar;
        var start = view.ScreenArea.Center;
        // A tenth of a level's width; 24 such steps drag the view by 2.4 levels. The nearest is
        // index 2 of five, which is scroll position 2 / 4 = 0.5.
        var step = swipe.Object.GetChild(0).Get<Widget>()!.ScreenArea.Width / 10;
        InputFeed.MovePointer(start);
        InputFeed.Press(Key.Mouse0);
        for (var i = 0; i <= 24; i++)
        {
            InputFeed.MovePointer(start - Vector2.UnitX * step * i);
            _world.Frame();
        }

        InputFeed.Release(Key.Mouse0);
        _world.Play(2);
        Assert.Equal(0.5f, view.ScrollPosition, 0.001f);

        Find.Object("Forest dot")!.Get<Button>()!.Click();
        _world.Play(2);
        Assert.Equal(view.ScreenArea.Center.X, swipe.Object.GetChild(4).Get<Widget>()!.ScreenArea.Center.X, 1f);
    }

    [Fact]
    public void The_ball_rolls_away_from_its_shield_which_ends_after_five_seconds()
    {
        var ball = Open<PlayerControl>("Small Scripts");
        Click("Remember the place");
        InputFeed.Press(Key.Space);
        InputFeed.Press(Key.RightArrow);
        _world.Play(1);
        InputFeed.ReleaseAll();
        Assert.True(ball.Position.X > Find.Object("Sample shield")!.Position.X + 2);

        // Together with the second above this makes 5.2, just past the shield's five.
        _world.Play(4.2f);
        Click("Go back there");
        Assert.Null(Find.Object("Sample shield"));
        Assert.Equal(0, ball.Position.X);
    }

    [Fact]
    public void Every_start_of_the_database_scene_finds_one_more_name_and_an_error_keeps_the_connection_to_itself()
    {
        Assert.Single(ListUsers()!);
        Assert.Equal(2, ListUsers()!.Count);

        // Announced before the load that causes it; the folder "nowhere" doesn't exist.
        _world.ExpectError("The database 'testDatabase' can't be used: DirectoryNotFoundException.");
        Settings.Set(Model_Upload.MONGO_URI, $"Filename={App.DataFolder}/nowhere/users.db;Password=secret");
        Assert.Null(ListUsers());
    }

    /// <summary>
    /// Exactly one button may carry the text; none or several make Single throw.
    /// </summary>
    private static void Click(string text) => Find.All<Button>().Single(button => button.Text == text).Click();

    private T Open<T>(string scene) where T : class
    {
        Scenes.Load(scene);
        _world.Play(0.1f);
        return Find.First<T>()!;
    }

    private List<string>? ListUsers()
    {
        var listed = new TaskCompletionSource<List<string>?>();
        // A handler left from an earlier call would set the result of a finished task again, which
        // throws. The new one is added before the load, so that it can't miss the end of the
        // listing.
        Scenes.Loaded.Clear();
        Scenes.Loaded.Add(_ => Find.First<Model_Upload>()!.Finished.Add(listed.SetResult));
        Scenes.Load("Database Test");
        return _world.Await(listed.Task);
    }
}
