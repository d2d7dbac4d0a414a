using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Loads the machines' sounds, and their pictures one a frame, so that none of them stalls when it opens.</summary>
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

    private int _loaded;

    /// <summary>Capsules and eggs come in five looks.</summary>
    public static IEnumerable<string> Looks(string pattern) => Enumerable.Range(0, 5).Select(look => string.Format(pattern, look));

    protected override void OnFirstFrame()
    {
        foreach (var sound in (string[])["tick", "lever", "stop", "mix", "roll", "pop", "motor", "win"])
            GameSounds.Get($"arcade_{sound}");
    }

    protected override void OnFrame()
    {
        ItemIcons.Get(pictures[_loaded++]);
        Enabled = _loaded < pictures.Length;
    }

    private static IEnumerable<string> PicturesOf(MachineKind kind) =>
        kind.Table.prizes.Select(prize => prize.picture).Where(name => name != "");
}
