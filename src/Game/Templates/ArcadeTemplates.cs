/*
 * Builds the arcade's machines, their tutorial screens and what the events place on the island.
 * The lobby templates Slot, Wheel, Candy and Eggs give a root its machine component and hand over
 * the matching tutorial, and ListMachines pairs the same templates into cards. The island
 * templates put a catalogue model into the world instead and end in MakeUsable, which adds the
 * trigger box, the selectable and the tooltip. The builders read the static fields from inside
 * their lambdas, so they use whatever those fields hold when a copy is built.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>The machines and their tutorials, and what the events put on the island.</summary>
[Templates]
public static class ArcadeTemplates
{
    /// <summary>
    /// One look shared by the diamonds: changing a value on it at run time would change the glitter
    /// of others too.
    /// </summary>
    private static readonly ParticleLook s_glitter = new()
    {
        Shape = ParticleShapes.Spark,
        Loops = true,
        PerSecond = 4,
        Size = (0.07f, 0.13f),
        Speed = (0.15f, 0.35f),
        StartRadius = 0.45f,
    };

    public static readonly Template SlotTutorial = TutorialOf(MachineKind.Slot);
    public static readonly Template WheelTutorial = TutorialOf(MachineKind.Wheel);
    public static readonly Template CandyTutorial = TutorialOf(MachineKind.Candy);
    public static readonly Template EggTutorial = TutorialOf(MachineKind.Eggs);

    public static readonly Template Slot = new("Slot machine", root => root.Add<SlotMachine>().tutorial = SlotTutorial);

    /// <summary>
    /// The slot machine takes its tutorial directly, while this one and the two below take a screen
    /// component, and the tutorial goes to MachineScreen.AddTo.
    /// </summary>
    public static readonly Template Wheel = new("Wheel of fortune", root =>
        root.Add<WheelOfFortune>().uiMinigameWheelOfFortune = MachineScreen.AddTo<UIMinigameWheelOfFortune>(root, WheelTutorial));

    public static readonly Template Candy = new("Candy machine", root =>
        root.Add<CandyMachine>().uiCandyMachineHandle = MachineScreen.AddTo<UICandyMachineHandle>(root, CandyTutorial));

    public static readonly Template Eggs = new("Egg grab", root =>
        root.Add<EggGrabMachine>().uiEggGrabMachineHandle = MachineScreen.AddTo<UIEggGrabMachineHandle>(root, EggTutorial));

    public static readonly Template IslandSlot = new("slot_machine", root =>
    {
        GameModels.Get("slot_machine")!.AddTo(root);
        // The action is created inside the builder, so two copies on the island do not share one
        // ActionPlayMinigame.
        MakeUsable(root, new(1.1f, 1.7f, 0.8f), "Slot machine", "Three alike win.", new ActionPlayMinigame());
        root.Add<SlotMachine>().tutorial = SlotTutorial;
        root.Add<MachineWarmUp>().pictures = MachineWarmUp.SlotPictures;
    });

    public static readonly Template EventStand = new("event_stand", root =>
    {
        var stand = GameModels.Get("event_stand")!.AddTo(root);
        var host = new Villager("female", "C98F66", "3A2D33", "buns", "sundress", "leather_shoes", "star_glasses");
        // The host is hung on the model's "Keeper" child and moved 0.35 along its Z axis, so
        // moving that child in the model moves the host too.
        host.AddTo(stand.FindChild("Keeper"), "idle").Transform.LocalPosition = Vector3.UnitZ * 0.35f;
        MakeUsable(root, new(2.7f, 2.4f, 2.7f), "Event stand", "The diamond hunt and the event shop.", new ActionTalkNPC());
        root.Add<ClientNPCController>();
    });

    public static readonly Template HiddenDiamond = new("hidden_diamond", root =>
    {
        var gem = GameModels.Get("diamond")!.AddTo(root);
        gem.Transform.LocalPosition = Vector3.UnitY * 0.25f;
        gem.Transform.LocalScale = new Vector3(2.4f);
        gem.Add<Bobbing>();
        // Hangs on the root and not on the gem, so the gem's scale of 2.4 does not enlarge the
        // glitter or its offset.
        new SceneObject(
            "Glitter", root).Add<ParticleEffect>(glitter => glitter.Look = s_glitter).Transform.LocalPosition = Vector3.UnitY * 0.6f;
        MakeUsable(root, new(0.9f, 1, 0.9f), "Diamond", "Part of the diamond hunt.", new ActionClaimDiamond());
        root.Add<Diamond>();
    });

    /// <summary>The lobby's cards, from left to right.</summary>
    public static MinigameHolder ListMachines() => new()
    {
        Minigames =
        [
            MinigameData.Of(MachineKind.Slot, Slot, SlotTutorial),
            MinigameData.Of(MachineKind.Wheel, Wheel, WheelTutorial),
            MinigameData.Of(MachineKind.Candy, Candy, CandyTutorial),
            MinigameData.Of(MachineKind.Eggs, Eggs, EggTutorial),
        ],
    };

    private static Template TutorialOf(MachineKind kind) => new($"{kind.Title} tutorial", root => UITurtorialManager.Compose(root, kind));

    // People stop at the edge of the box; what they bump into is in the catalogue.
    private static void MakeUsable(SceneObject root, Vector3 size, string title, string about, SAction action)
    {
        root.Add<BoxCollider>(box =>
        {
            box.Size = size;
            // Half the height up, so that the box stands on the root's origin: a height of 1.7
            // gives a centre at 0.85 and a box from 0 to 1.7.
            box.Center = Vector3.UnitY * size.Y / 2;
            box.IsTrigger = true;
        });
        root.Add<Selectable>(thing =>
        {
            thing.type = SelectableType.InteractBound;
            thing.use_range = 1.1f;
            thing.generate_outline = true;
            thing.actions = [action];
        });
        root.Add<TooltipTarget>(told =>
        {
            told.type = TooltipTargetType.Custom;
            told.title = title;
            told.text = about;
        });
    }
}
