using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Reads the machines' sounds and pictures ahead, so that none of them stalls when it opens.</summary>
public class MachineWarmUp : Script
{
    public static readonly string[] SlotPictures = ["arcade_ticket", "prize_rays", "slot_front", "slot_knob",
        .. PicturesOf(MachineKind.Slot)];

    public static readonly string[] AllPictures =
    [
        .. SlotPictures, .. PicturesOf(MachineKind.Wheel), .. PicturesOf(MachineKind.Eggs), "wheel_face", "wheel_pointer",
        "candy_back", "candy_front", "candy_knob", "crane_cabinet", "crane_front", "crane_claw", "prize_dust",
        .. Looks("capsule_{0}"), .. Looks("capsule_{0}_left"), .. Looks("capsule_{0}_right"),
        .. Looks("prize_egg_{0}"), .. Looks("prize_egg_{0}_up"), .. Looks("prize_egg_{0}_down"),
    ];

    public string[] pictures = AllPictures;

    /// <summary>Draws a machine's screen once ahead. Only where a canvas covers the whole screen, since it is drawn behind that.</summary>
    public bool draws_screen;

    private static readonly string[] s_sounds = ["tick", "lever", "stop", "mix", "roll", "pop", "motor", "win"];

    /// <summary>Capsules and eggs come in five looks.</summary>
    public static IEnumerable<string> Looks(string pattern) => Enumerable.Range(0, 5).Select(look => string.Format(pattern, look));

    protected override void OnFirstFrame() => StartRoutine(async () =>
    {
        await Task.WhenAll(GameSounds.Preload(s_sounds.Select(sound => $"arcade_{sound}")), ItemIcons.Preload(pictures));

        // Those that are drawn from a model need the main thread.
        foreach (var picture in pictures)
        {
            ItemIcons.Get(picture);
            await Wait.NextFrame();
        }

        if (draws_screen && MinigameManager.Instance.CurrentMinigame == null) await DrawScreenOnce();
        Enabled = false;
    });

    // Compiles the code and the shaders that all machines share. Otherwise the first machine would take twice as long to open.
    private async Task DrawScreenOnce()
    {
        var stage = new SceneObject("Rehearsal", Object);
        Modal screen = null!;
        SceneObject.Compose(() => screen = MachineScreen.AddTo<UIMinigameSlotMachine>(stage, tutorial: null).Screen);
        await Wait.NextFrame();

        stage.GetBelow<Canvas>()!.Order = -1;
        screen.TakesKeys = false;
        screen.FirstFocus = Focus.Current;
        screen.Show();
        await Wait.NextFrame();
        stage.Destroy();
    }

    private static IEnumerable<string> PicturesOf(MachineKind kind) =>
        kind.Table.prizes.Select(prize => prize.picture).Where(name => name != "");
}
