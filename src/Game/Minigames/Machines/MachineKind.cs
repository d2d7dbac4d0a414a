/*
 * Describes the four machines as fixed records, from which screens, warm-up and buy panels take
 * their texts, prices and prizes. Table finds a machine's numbers through its ArcadeMachine value,
 * while Picture draws the model on first use and keeps the result. Model is also the icon name in
 * the toast about a prize, and Title is the text handed to the translation.
 */
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>What lobby, tutorial and screen tell about one machine.</summary>
/// <param name="Model">Its name in the workshop.</param>
public sealed record MachineKind(string Title, string Model, ArcadeMachine Machine, string HowToPlay)
{
    public const int PicturePixels = 512;

    public static readonly MachineKind Slot = new("Slot machine", "slot_machine", ArcadeMachine.Slot,
        "Press Play and the three reels begin to spin. They stop one after the other. Three alike on the middle line win.");

    public static readonly MachineKind Wheel = new("Wheel of fortune", "prize_wheel", ArcadeMachine.Wheel,
        "Press Spin and watch the pointer. You win what it points at when the wheel has come to rest. Every segment is as likely "
        + "as the next.");

    public static readonly MachineKind Candy = new("Candy machine", "candy_machine", ArcadeMachine.Candy,
        "Press Play to mix the capsules. When the knob lights up, turn it. Then tap the capsule to see what is inside. Every "
        + "capsule wins.");

    public static readonly MachineKind Eggs = new("Egg grab", "egg_grab_machine", ArcadeMachine.EggGrab,
        "Press Grab when the crane is above the egg you like. It carries the egg to the chute, where it breaks open. What is "
        + "inside is luck.");

    /// <summary>
    /// Keyed by Model, so two records with the same model would share one picture.
    /// </summary>
    private static readonly Dictionary<string, Sprite> s_pictures = Statics.Map<string, Sprite>();

    /// <summary>
    /// Looked up in ArcadeContent.Machines at each access; the record keeps no copy of prices or
    /// prizes.
    /// </summary>
    public MachineTable Table => Machine.TableIn(ArcadeContent.Machines);

    /// <summary>Larger than an item's icon; drawn once.</summary>
    public Sprite Picture =>
        s_pictures.TryGetValue(Model, out var drawn) ? drawn : s_pictures[Model] = ItemIcons.Draw(Model, PicturePixels);
}
