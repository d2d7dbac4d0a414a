/*
 * Plays the calendar, the diamond hunt, the event shop and the event banners through their
 * screens, against a server whose replies are set in advance. A test first sets replies with
 * Server.Answer, then enters the hub or the world, clicks buttons by their text or name, and
 * compares the words shown and the requests recorded in Server.Asked. Replies have to be in place
 * before the click or event that asks for them, and a later Answer for the same path replaces the
 * earlier one. MeetHost, Hide and Tell carry the steps that several tests share.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Game;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Game.Tests.Hub;

namespace Quorrin.Game.Tests.Minigames;

public sealed class EventTests : IDisposable
{
    // The tests' clock stands on the third day.
    private const string Dates = """ "eventStartDate":"2030-05-30T00:00:00Z","eventEndDate":"2030-06-26T23:59:59Z" """;

    /// <summary>
    /// xUnit makes a new instance of the class for each test, so a signed-in game and its server
    /// replies are not shared between tests; Dispose ends it.
    /// </summary>
    private readonly SignedIn _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Today_is_claimed_once_and_missed_days_cost_ever_more()
    {
        // In a $$ raw string two braces open an interpolation, so the three before Dates are one
        // literal brace followed by the inserted dates.
        _game.Server.Answer(
            "/fetch_event_data", 200, $$"""{{{Dates}},"dailyWonPoint":50,"makeupStartCost":100,"makeupProgressiveCost":50}""");
        _game.Server.Answer("/fetch_check_in_data", 200, """{"makeupCount":2,"checkInData":[false,false]}""");
        _game.Server.Answer("/daily_check_in", 200, "{}");
        _game.Server.Answer("/late_check_in", 200, "{}");
        _game.Server.Answer("/special_check_in", 200, """{"prizeReferenceId":"unknown"}""");
        _game.EnterHub().Click("Check in");
        _game.WaitFor("Collect 50");
        Assert.True(SignedIn.Shows("30/05/30 - 26/06/30"));

        // The clock stands on day 3, so day 4 is refused as too early, day 3 pays the daily 50,
        // and a second try on day 3 is refused as already claimed.
        Tell("Day 4", "You cannot receive reward on this day yet.");
        Tell("Day 3", "50 Points");
        Tell("Day 3", "You have already received reward for today.");
        // The price is makeupStartCost plus makeupProgressiveCost for each day already made up:
        // with a makeupCount of 2 it is 100 + 2 * 50 = 200, and after that purchase 100 + 3 * 50 =
        // 250.
        foreach (var (day, price) in new[] { (2, 200), (1, 250) })
        {
            _game.Click($"Day {day}");
            _game.Click("Yes");
            _game.WaitFor($"You will need to spend {price} points to make up for this check in. Do you want to continue?");
            Tell("Pay", "You have make up for this check in!");
            // The server counts days from zero, so day 2 is sent as index 1 and day 1 as index 0.
            Assert.Contains(_game.Server.Asked, request => request.EndsWith($$"""{"index":{{day - 1}}}"""));
        }

        Tell("Week 1 reward", "item");
        Assert.Contains(_game.Server.Asked, request => request.EndsWith("""{"week":1}"""));
        // The three days are 3, 2 and 1, claimed above. The total of 28 follows from the dates, 30
        // May to 26 June with both ends counted.
        Assert.True(SignedIn.Shows("3 of 28 days collected"));

        // With 35 entries in the reply the total becomes 35, although the dates still span 28
        // days: a longer list from the server extends the calendar.
        var fiveWeeks = string.Join(',', Enumerable.Repeat("true", 35));
        _game.Server.Answer("/fetch_check_in_data", 200, $$"""{"checkInData":[{{fiveWeeks}}]}""");
        _game.Click("Check in");
        _game.WaitFor("35 of 35 days collected");
    }

    [Fact]
    public void The_hub_says_whether_the_present_of_today_still_waits()
    {
        // The entry at index 2 belongs to day 3, today. While it is false the present waits; the
        // next reply turns it to true.
        _game.Server.Answer("/fetch_event_data", 200, $$"""{{{Dates}}}""");
        _game.Server.Answer("/fetch_check_in_data", 200, """{"checkInData":[true,true,false,false]}""");
        _game.EnterHub().WaitFor("Day 3 is ready for you");

        _game.Server.Answer("/fetch_check_in_data", 200, """{"checkInData":[true,true,true,false]}""");
        // The hub does not poll, so the event is what makes it ask for the check-in data again.
        WonPointUpdateEvent.Trigger();
        _game.WaitFor("Today's present is yours");

        // Holding the reply back shows what a freshly entered hub says before it knows the state
        // of today: the neutral button text, until SetResult lets the answer through.
        var reply = new TaskCompletionSource();
        _game.Server.Answer("/fetch_check_in_data", 200, """{"checkInData":[true,true,true,false]}""", reply.Task);
        _game.EnterHub();
        Assert.Equal("See the calendar", SignedIn.Home.DailyQuestButton.Text);
        reply.SetResult();
        _game.WaitFor("Today's present is yours");

        // A day later index 3 counts, which is false in the reply already received, so day 4
        // becomes ready.
        _game.World.Clock.Now += TimeSpan.FromDays(1);
        _game.WaitFor("Day 4 is ready for you");
        Assert.Equal("Check in", SignedIn.Home.DailyQuestButton.Text);
    }

    [Fact]
    public void A_click_on_a_calendar_without_dates_asks_for_them_again()
    {
        _game.World.ExpectError("No error");
        _game.Server.Answer("/fetch_event_data", 503, "");
        _game.EnterHub().Click("Check in");
        _game.WaitFor("That did not work");
        _game.Click("OK");

        // The first fetch failed and left the calendar without dates. A click on a day then
        // fetches again instead of claiming, which is why the outcome is the offer to collect and
        // not a reward.
        _game.Server.Answer("/fetch_event_data", 200, $$"""{{{Dates}},"dailyWonPoint":50}""");
        _game.Server.Answer("/fetch_check_in_data", 200, "{}");
        _game.Click("Day 3");
        _game.WaitFor("Collect 50");
    }

    [Fact]
    public void A_diamond_stays_until_the_hunt_has_begun_and_goes_when_it_is_found()
    {
        const string quest = "/minigame_diamond_hunter_get_userdata";
        // The diamond named old is listed as found and has to vanish, while new is not listed and
        // stays. No hunt is in progress yet.
        _game.Server.Answer(quest, 200, """{"diamondIds":["old"]}""");
        _game.Server.Answer("/minigame_diamond_hunter_activate_progress", 200, "{}");
        _game.Server.Answer("/minigame_diamond_hunter_update_progress", 200, """{"finished":true,"diamondCount":2,"amount":900}""");
        var host = MeetHost();
        SceneObject.Compose(() => DiamondQuest.Add(PlayerUI.GetFirst()!.canvas_group!));
        var old = Hide("old");
        var hidden = Hide("new");
        _game.World.PlayUntil(() => !old.Object.IsActive, "the found diamond to go");
        // Two diamonds are hidden, but the user data is asked for once and serves both.
        Assert.Single(_game.Server.Asked, request => request.Contains(quest));

        // Touching a diamond before the hunt merely shows a message. The controls are locked while
        // it is open, and after OK the diamond is still there to be found later.
        hidden.UpdateProgress();
        _game.WaitFor("A diamond!");
        Assert.False(SignedIn.Player.IsControlsEnabled());
        _game.Click("OK");
        Assert.True(hidden.Object.IsActive && SignedIn.Player.IsControlsEnabled());

        host.ShowEventDashboard();
        // The hunt button waits until the event data has arrived, so the click must not come
        // earlier.
        _game.World.PlayUntil(() => !host.buttonDiamondHunter.IsWaiting, "the dates");
        _game.Click("Hunt choice");
        _game.World.PlayUntil(() => Find.First<NPCDiamondHunterDialogueCanvas>() != null, "the dialogue");
        // Replaced before the click, because starting the hunt reads the user data again. Its
        // diamondCount of 1 and the event's totalDiamondCount of 2 give 1 / 2.
        _game.Server.Answer(quest, 200, """{"inProgress":true,"diamondCount":1}""");
        _game.Click("Start the hunt");
        _game.WaitFor("1 / 2");

        hidden.UpdateProgress();
        _game.WaitFor("You have found every diamond and won 900 points.");
        _game.Click("OK");
        Assert.False(hidden.Object.IsActive);
        Assert.True(SignedIn.Shows("2 / 2"));
    }

    [Fact]
    public void A_double_click_buys_the_chosen_offer_once()
    {
        var reply = new TaskCompletionSource();
        // The reply is held back until both clicks on Buy have been made, so the second one falls
        // into a purchase that is still under way.
        _game.Server.Answer("/event_shop_buy_item", 200, "{}", reply.Task);
        // The null entry has to be skipped, which leaves two offers out of three entries. The last
        // one has amount 3 of startAmount 5 and shows as 3/5.
        _game.Server.Answer("/event_shop_get_data", 200, """
            {"prizeDefinitions":[{"prizeReferenceId":"d-hat","slotIndex":4},null,{"prizeReferenceId":"new","slotIndex":9,"amount":3,"startAmount":5}]}
            """);
        MeetHost().ShowEventDashboard();
        _game.Click("Event shop");
        _game.WaitFor("3/5");
        Assert.Equal(2, Find.All<Button>().Count(button => button.Name == "Offer"));

        _game.Click("Offer");
        _game.Click("Buy");
        _game.Click("Buy");
        reply.SetResult();
        _game.WaitFor("It is yours!");
        // What is sent is the slotIndex of the offer, 9, and not its place in the list;
        // Assert.Single proves that the second click sent nothing.
        Assert.EndsWith("""{"slotIndex":9}""", Assert.Single(_game.Server.Asked, request => request.Contains("buy_item")));
    }

    [Fact]
    public void Banners_open_by_themselves_once_and_only_web_pages_are_opened()
    {
        var opened = new List<string>();
        // Browser.Opener is static, so it is set back to null below once the clicks are done;
        // until then addresses land in the list instead of in a browser.
        Browser.Opener = opened.Add;
        var picture = new Sprite(new Texture(new Picture(2, 2)));
        _game.EnterHub();
        BannersLoadingFinishedEvent.Trigger(
            [new(picture, "https://example.org/", true, true), new(picture, "file:///etc/passwd", true, true)]);
        _game.World.Play(0.3f);

        // The banner with the file address is met first and is refused with a message. Hiding it
        // brings up the one with the https address, which is opened.
        Tell("Banner", "The page of this event can't be opened.");
        _game.Click("Hide banner");
        _game.Click("Banner");
        _game.Click("Hide banner");
        Browser.Opener = null;
        Assert.Equal(["https://example.org/"], opened);

        // On a second visit no banner opens by itself, but the tile still brings up both.
        _game.EnterHub();
        Assert.Empty(Find.All<EventListBanner>());
        _game.Click("Events tile");
        Assert.Equal(2, Find.All<EventListBanner>().Count);
    }

    [Fact]
    public void Banners_complain_in_the_language_of_the_player_who_signs_in_by_hand()
    {
        GameContent.OpenLanguages();
        Languages.Selected = Languages.All[1];
        Assert.Equal(Languages.Translate("That did not work"), EventListCanvas.Ensure().panelError.Title.Text);
        // Guards the line above: if the translation were the same as the English text, that
        // comparison would pass without any language having been applied.
        Assert.NotEqual("That did not work", EventListCanvas.Ensure().panelError.Title.Text);
    }

    private static Diamond Hide(string id)
    {
        var diamond = ArcadeTemplates.HiddenDiamond.Make(Vector3.One).Get<Diamond>()!;
        diamond.SetId(id);
        return diamond;
    }

    /// <summary>
    /// Sets the event dates and the total of two diamonds before entering the world, then puts up
    /// the event stand and returns its controller.
    /// </summary>
    private ClientNPCController MeetHost()
    {
        _game.Server.Answer("/get_minigame_diamond_hunter_event_data", 200, $$"""{{{Dates}},"totalDiamondCount":2}""");
        _game.EnterWorld();
        return ArcadeTemplates.EventStand.Make(new Vector3(9, 0, 0)).Get<ClientNPCController>()!;
    }

    /// <summary>
    /// Clicks a button, waits for a message with an OK button, checks its words and closes it.
    /// Closing matters, since an OK left over would end the wait of the next call too early.
    /// </summary>
    private void Tell(string button, string answer)
    {
        _game.Click(button);

        // The screen behind may show the same words before the reply has come.
        _game.World.PlayUntil(() => Find.All<Button>().Exists(found => found.Text == "OK"), "the answer");
        Assert.True(SignedIn.Shows(answer), answer);
        _game.Click("OK");
    }
}
