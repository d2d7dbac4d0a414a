/*
 * Tries ten deeds in ten situations and checks that each one works or gives the player a reason.
 * For every pair a new Corner builds a world, brings the player into the state and then tries the
 * deed, which comes back as a single word. The words of a state are joined in the order of Deeds
 * and compared with the expected row. A refusal is recognised by its message, which a listener
 * collects and s_reasons turns back into a short key.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.UI;
using Corvane.Scene.Components;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Master;

namespace Quorrin.Game.Tests.Avatar;

/// <summary>Whatever a player tries, wherever the avatar is: it works, or the player reads why not.</summary>
public sealed class ReadinessTests : IDisposable
{
    /// <summary>
    /// The order matters, because the expected rows are read by position: the third word of a row
    /// is about crafting and the last about the chest.
    /// </summary>
    private const string Deeds = "hoe axe craft build hug be-hugged emote jump photo chest";

    /// <summary>
    /// Looked up backwards, from the text that the player reads to its key. Changing a message in
    /// the game means changing it here too, or the full text appears in the row instead of the key.
    /// </summary>
    private static readonly Dictionary<string, string> s_reasons = new()
    {
        ["ladder"] = "Get off the ladder first",
        ["water"] = "Get out of the water first",
        ["horse"] = "Get off the horse first",
        ["pause"] = "The game is paused",
        ["their-ladder"] = "They have to get off the ladder first",
        ["their-water"] = "They have to get out of the water first",
        ["their-horse"] = "They have to get off the horse first",
        ["their-sleep"] = "They are asleep",
    };

    private readonly ScriptedMaster _server = new();

    public void Dispose() => _server.Dispose();

    // Clicks belong to a window that lies over the world, and to the hint that says how to place a building.
    [Theory]
    [InlineData("on foot", "yes yes yes yes yes yes yes yes yes yes")]
    [InlineData("on a horse", "horse horse yes horse horse their-horse horse yes yes horse")]
    [InlineData("on a scooter", "yes yes yes yes yes yes yes yes yes yes")]
    [InlineData("in the water", "water yes yes yes water their-water yes water yes yes")]
    [InlineData("on a ladder", "ladder ladder ladder ladder ladder their-ladder ladder yes yes ladder")]
    [InlineData("asleep", "yes yes yes yes yes their-sleep yes yes yes yes")]
    [InlineData("fishing", "yes yes yes yes yes yes yes yes yes yes")]
    [InlineData("paused", "pause window pause pause yes yes window window window window")]
    [InlineData("building", "hint yes yes yes yes yes yes yes yes hint")]
    [InlineData("at a chest", "yes yes yes yes yes yes window yes window yes")]
    public void Everything_works_or_says_why_not(string state, string expected)
    {
        var outcomes = Deeds.Split(' ').Select(deed =>
        {
            // A world of its own for each deed keeps what one leaves behind, such as an open
            // window or a tilled bed, from changing the next outcome.
            using var corner = new Corner(state);
            return corner.Try(deed);
        });

        Assert.Equal(expected, string.Join(' ', outcomes));
    }

    /// <summary>Ana with hoe or axe, a friend, a tree and a chest within reach.</summary>
    private sealed class Corner : AvatarWorld
    {
        /// <summary>
        /// The messages since the deed began, of which the last one decides.
        /// </summary>
        private readonly List<string> _said = [];
        private readonly PlayerCharacter _ben;
        /// <summary>
        /// The level at which things are placed: zero on dry land, and 10 up once the corner is
        /// flooded.
        /// </summary>
        private Vector3 _ground;

        public Corner(string state) : base(rules =>
        {
            rules.craftItemActionEnabled = true;
            rules.destructibleHpEnabled = true;
        })
        {
            GameTemplates.Register();
            SceneObject.Compose(() => WorldInterface.AddTo(new SceneObject("Interface")));
            Find.First<LoadingCover>()!.Object.SetActive(false);
            EventBus.Listen<PlayerMessage>(Player, message =>
            {
                // News about what was built is no refusal.
                if (!message.Text.StartsWith("Only you can see")) _said.Add(message.Text);
            });
            // Has to come before the friend is added, since it moves _ground, from which the
            // friend's place is reckoned.
            if (state == "in the water") Flood();

            _ben = AddPlayer(_ground + new Vector3(1.2f, 0, 0), "ben");
            _ben.Enabled = false;
            foreach (var (friend, id) in new[] { (Player, 7u), (_ben, 8u) })
                SceneObject.Compose(() =>
                {
                    friend.Object.Add<NetworkAuthority>().NetworkIDSerialized = id;
                    SocialAction.AddTo(friend.Object);
                });
            // Material for the recipes has to be there before Enter, because one of the states
            // already starts to build a fence.
            Player.InventoryData.AddItem("wood", 9, 0, "wood");
            Player.InventoryData.AddItem("stone", 9, 0, "stone");
            Play(0.3f);
            Enter(state);
        }

        /// <summary>
        /// Returns "yes", the key of a refusal, "hint", "window" or "nothing". The last is in no
        /// expected row, so a deed that fails silently fails the test.
        /// </summary>
        public string Try(string deed)
        {
            // Getting into the state may have brought messages of its own, which must not count as
            // an answer to the deed.
            _said.Clear();
            // Read before the deed, which may itself show or hide the hint.
            var isHinted = PlayerUI.Get()!.build_mode_text!.Object.IsActive;
            var works = deed switch
            {
                "hoe" => Hoes(),
                "axe" => Chops(),
                "craft" => Crafts("pickaxe") && Player.Crafting.IsCrafting(),
                "build" => Crafts("fence") && Player.IsBuildMode(),
                "hug" => Meets(Player, _ben),
                "be-hugged" => Meets(_ben, Player),
                "emote" => Emotes(),
                "jump" => Jumps(),
                "photo" => Photographs(),
                _ => OpensChest(),
            };
            // Success counts first, then a message, then what covers the world. "Get off the horse
            // first" becomes "horse"; a text that is not in the table becomes the key of the
            // fallback pair and so shows up unchanged.
            return works ? "yes" : _said is [.., var last] ? s_reasons.FirstOrDefault(reason => reason.Value == last, new(last, "")).Key
                : isHinted ? "hint" : Focus.IsInWindow ? "window" : "nothing";
        }

        private void Flood()
        {
            AddBlock(new Vector3(0, 9.5f, 0), new Vector3(20, 1, 20), Layers.Water);
            _ground = new Vector3(0, 10, 0);
            // Half a unit above the surface, which is at 9.5 + 0.5 = 10, so the player drops in
            // during the second that follows.
            Player.Position = _ground + Vector3.UnitY / 2;
            Play(1);
        }

        /// <summary>
        /// Two states have no case here: "on foot" needs nothing, and "in the water" was prepared
        /// by the constructor.
        /// </summary>
        private void Enter(string state)
        {
            switch (state)
            {
                case "on a horse":
                    var horse = Template.Get("horse")!.Make(new Vector3(0, 0, 1.2f));
                    Play(0.1f);
                    new ActionRide().DoAction(Player, horse.Get<Selectable>()!);
                    break;
                case "on a scooter":
                    Player.EquipData.EquipItem(EquipSlot.Vehicle, "scooter", 1, "scooter");
                    break;
                case "on a ladder":
                    var ladder = Template.Get("cliff_ladder")!.Make(new Vector3(0, 0, -0.5f));
                    Play(0.6f);
                    ladder.Get<Ladder>()!.ClimbLadder(Player);
                    // Climbs a little way, so that the player is off the ground when the deed is
                    // tried.
                    Hold(Key.W, 0.4f);
                    break;
                case "asleep":
                    Player.Sleep(new ActionSleep());
                    break;
                case "fishing":
                    Player.FishItem(Template.Get("fishing_place")!.Make(new Vector3(0, 0, 3)).Get<ItemProvider>(), 1);
                    break;
                case "paused":
                    Tap(Key.Escape);
                    break;
                case "building":
                    Crafts("fence");
                    break;
                case "at a chest":
                    OpensChest();
                    break;
            }

            Play(0.6f);
        }

        private bool Hoes()
        {
            Player.EquipData.EquipItem(EquipSlot.Hand, "hoe", 9, "hoe");
            Play(0.6f);

            // In the water and on a ladder a click means to go there, which the menu of the hoe does not.
            if (!Player.Readiness.Can(Deed.Hoe)) Player.Get<PlayerCharacterHoe>()!.HoeGroundAuto(_ground);
            else Click(Player.Position + Player.Transform.Forward * 0.7f);
            Play(1.5f);
            // Judged by the result, a bed somewhere in the world, and not by whether the click was
            // taken.
            return Construction.GetAll().Exists(built => built.data?.id == "soil");
        }

        private bool Chops()
        {
            Player.EquipData.EquipItem(EquipSlot.Hand, "axe", 9, "axe");
            Template.Get("tree")!.Make(_ground + new Vector3(-1, 0, 0));
            Play(0.6f);
            Tap(Key.LeftShift);
            Play(1);
            return Player.Combat!.IsAttacking();
        }

        /// <summary>
        /// Only starts the recipe. It returns true so that the caller can join it with the check
        /// that tells whether anything came of it.
        /// </summary>
        private bool Crafts(string recipe)
        {
            Player.Crafting.StartCraftingOrBuilding(CraftData.Get(recipe)!);
            return true;
        }

        /// <summary>
        /// Asks only whether the hug is possible. If it is not, the use is attempted all the same,
        /// since that is what brings up the message with the reason.
        /// </summary>
        private static bool Meets(PlayerCharacter one, PlayerCharacter other)
        {
            var hug = SocialAction.All.OfType<ActionHug>().Single();
            if (hug.CanDoAction(one, other.Get<Selectable>()!)) return true;

            other.Get<Selectable>()!.Use(one, other.Position);
            return false;
        }

        private bool Emotes()
        {
            InputFeed.Press(Key.G);
            Play(0.2f);
            return EmotionSelector.Get()!.Object.IsActive;
        }

        private bool Jumps()
        {
            // Has to be read before the key is tapped. On a horse, on a ladder or asleep the key
            // lets go instead of jumping, and that counts as having worked.
            var wasHeld = IsHeld();
            Tap(Key.Space);
            return Player.IsJumping() || wasHeld && !IsHeld();
        }

        private bool IsHeld() => Player.IsSleeping() || Player.IsRiding() || Player.IsClimbing();

        private bool Photographs()
        {
            Tap(Key.P);
            return Find.First<UITakePhoto>()!.IsOpen;
        }

        private bool OpensChest()
        {
            var chest = Template.Get("chest")!.Make(_ground + new Vector3(-1.5f, 0, 0.5f));
            // The chest gets its id before the click that opens it.
            chest.Get<UniqueID>()!.SetUID("the chest");
            Click(chest.Position + new Vector3(0, 0.3f, 0));
            Play(2);
            return StoragePanel.IsAnyVisible();
        }
    }
}
