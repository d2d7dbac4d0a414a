/*
 * Sets up a signed-in game for tests, with a scripted server answering the web requests. The
 * constructor opens the world, registers the scenes by name and scripts the answers; no scene is
 * entered until EnterHub or EnterWorld is called. Player, Home and Carried look up what is in the
 * world at that moment, so they need the matching scene to be entered first. Click, Press, Shows
 * and WaitFor then act on and read the interface, and most of them play some time so that its
 * effects are there when they return.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.ChatSystem;
using KorvelEngine.Game;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Core;
using Quorrin.Game.Tests.Master;

namespace Quorrin.Game.Tests.Hub;

/// <summary>
/// The real hub and the real interface of the world, before a master server at which a player owns a hat, two tools, a hoodie and a gift.
/// </summary>
internal sealed class SignedIn : IDisposable
{
    /// <summary>
    /// Ids are not in slot order, items 1 and 4 share the axe's definition, and item 5 names a
    /// definition that the scripted list below does not hold.
    /// </summary>
    public const string Items = """
        {"items":[
            {"inventoryItemId":"1","itemDefinitionId":"d-axe","slot":9},
            {"inventoryItemId":"2","itemDefinitionId":"d-hat","slot":3},
            {"inventoryItemId":"3","itemDefinitionId":"d-hoodie","equipped":true},
            {"inventoryItemId":"4","itemDefinitionId":"d-axe","gift":true,"slot":12},
            {"inventoryItemId":"6","itemDefinitionId":"d-hoe","slot":4},
            {"inventoryItemId":"5","itemDefinitionId":"d-of-a-newer-game"}]}
        """;

    public readonly GameWorld World;
    public readonly ScriptedMaster Server = new();

    /// <param name="folder">That of an earlier run, to start the game again.</param>
    public SignedIn(string account = "ana", string? folder = null)
    {
        World = new GameWorld(folder);
        GameModels.OpenWorks();
        MessageToasts.Listen();
        Scenes.Add<MenuScene>(SceneNameConfig.MENU_MOBILE_SCENE);
        Scenes.Add<Meadow>(SceneNameConfig.METAVERSE_SCENE);
        Scenes.Add<Nowhere>(SceneNameConfig.LOGIN_SCENE);
        // This only scripts what the server says about the account; nothing is asked of it yet.
        SignInAs(account);
        Server.Answer("/inventory_items", 200, Items);
        Server.Answer("/inventory_definitions", 200, """
            {"definitions":[
                {"_id":"d-axe","assetId":"axe","durability":80,"equip_slot":10},
                {"_id":"d-hoe","assetId":"hoe","durability":80,"equip_slot":10},
                {"_id":"d-hat","assetId":"straw_hat","equip_slot":20},
                {"_id":"d-hoodie","assetId":"hoodie","equip_slot":30}]}
            """);
        foreach (var path in (string[])["/logout", "/inventory_update", "/update_ref_code"]) Server.Answer(path, 200, "{}");
        Server.Answer("/ref_code", 200, """{"refCode":"KETTLE","totalRefs":2}""");
        SetPoints(120);
    }

    public static PlayerCharacter Player => PlayerUI.FindLocalPlayer()!;
    public static MenuCanvas Home => Find.First<MenuCanvas>()!;
    /// <summary>
    /// Sorted by key, so that a test can compare the whole array without depending on the order in
    /// which the items were put in.
    /// </summary>
    public static string[] Carried => [.. Player.InventoryData.items.OrderBy(entry => entry.Key).Select(entry => entry.Value.item_id)];

    /// <summary>
    /// With two dollar signs only double braces are filled in, so the single ones stay part of the
    /// JSON.
    /// </summary>
    public void SignInAs(string name) =>
        Server.Answer("/account", 200, $$"""{"id":"{{name}}","username":"{{name}}","address":"abcdefgh"}""");
    public void SetPoints(int points) => Server.Answer("/get_user_won_points", 200, $$"""{"wonPoint":{{points}}}""");

    public SignedIn EnterHub()
    {
        // The wait below ends as soon as no loading cover is found, which is also true before one
        // has appeared. A frame is therefore played first.
        SceneNav.Leave(SceneNameConfig.MENU_MOBILE_SCENE);
        World.Frame();
        World.PlayUntil(() => Find.First<LoadingCover>() == null, "the hub");
        World.Play(0.3f);
        return this;
    }

    public SignedIn EnterWorld()
    {
        // The name must equal the player_id that Meadow gives its character.
        PlayerData.OpenAccount("ana");
        SceneNav.Leave(SceneNameConfig.METAVERSE_SCENE);
        World.Frame();
        // The axe among the carried items is the sign that the server's list has arrived.
        World.PlayUntil(() => Carried.Contains("axe"), "the server's items");
        World.Play(0.3f);
        return this;
    }

    /// <summary>The scripted server has no island, and who falls neither plays an emote nor takes a photo.</summary>
    public SignedIn AddGround()
    {
        // The middle of the box lies 0.5 below the player's position and the box is 1 high, so its
        // top is level with that position. It reaches 10 to each side, and a player who walks
        // farther falls again.
        var ground = World.Add<BoxCollider>(Player.Position - Vector3.UnitY / 2, "Ground");
        ground.Size = new Vector3(20, 1, 20);
        ground.Object.Layer = Layers.Floor;
        World.Play(1);
        return this;
    }

    public static bool Shows(string text) => Find.All<Label>().Exists(label => label.Text == text);

    public void WaitFor(string text) => World.PlayUntil(() => Shows(text), text);

    /// <summary>The topmost button with this text or name.</summary>
    public void Click(string button)
    {
        // FindLast gives null when no button matches, and the call then throws, which fails the
        // test at this click.
        Find.All<Button>().FindLast(found => found.Text == button || found.Name == button)!.Click();
        World.Play(0.3f);
    }

    /// <summary>As a keyboard does it: a key for the game, and the same key for the widgets.</summary>
    public void Press(Key key)
    {
        // Both feeds are needed, as the game reads held keys and the widgets read typed ones. The
        // key stays down for one frame, so that the game can notice it before it is released.
        InputFeed.Press(key);
        InputFeed.Type(new Typed(TypedKind.Key, key, KeyModifiers.None));
        World.Frame();
        InputFeed.Release(key);
        World.Play(0.3f);
    }

    public void Dispose()
    {
        World.Dispose();
        Server.Dispose();
    }

    private sealed class Nowhere : Scene
    {
        protected override void Build() { }
    }

    private sealed class Meadow : Scene
    {
        protected override void Build()
        {
            Add("Switches").Add<TheGameplay>(all =>
            {
                all.isMetaverseScene = true;
                all.playerAttributesEnabled = true;
            });
            Add<TheData>("Data").assets.action_selector = ActionSelector.Template;
            Add<TheGame>("Game");
            Outdoors.Add();
            ControlTemplates.Controls.Make();
            ControlTemplates.FollowCamera.Make();
            Autosave.Add();
            WorldInterface.AddTo(Add("Interface"), display => Talk.AddTo(display)).GetBelow<LoadingCover>()!.Object.SetActive(false);

            var ana = Add("Ana");
            AvatarTemplates.AddPerson(ana);
            ana.Get<Body>()!.IsKinematic = true;
            ana.Get<PlayerCharacter>()!.player_id = "ana";
            PlayerCharacter.SetFirst(ana.Get<PlayerCharacter>()!);
        }
    }
}
