/*
 * Describes a figure by model names and two hex colours, and builds it in a scene on demand. AddTo
 * makes the body, puts each worn model on it, dyes skin and hair, hides the covered parts, and
 * then adds the animator and the face. The overload with a clip builds on that and starts the
 * animation. Fixed people are static fields, while Stranger composes one from a seed.
 */
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Somebody who is only part of a picture: a body and what it wears, all by the names of their models.</summary>
public sealed record Villager(string Build, string SkinTone, string HairTone, params string[] Wears)
{
    public static readonly Villager Gardener =
        new("female", "F7CDAA", "8A4F38", "bob", "overalls", "rain_boots", "straw_hat", "leather_backpack", "watering_can");

    public static readonly Villager Angler = new(
        "male", "8F5B41", "3A2D33", "tousled", "sweater", "jeans", "sneakers", "beanie", "fishing_rod");
    public static readonly Villager Guide = new(
        "female", "F3C6A2", "E9A352", "buns", "sundress", "leather_shoes", "flower_crown", "lantern");

    public static readonly Villager Woodcutter =
        new("male", "C98F66", "5A3A32", "tousled", "striped_shirt", "shorts", "sneakers", "cap", "round_glasses", "axe");

    /// <summary>
    /// Each inner array is a whole outfit and is picked as a unit, so a top without its trousers or
    /// skirt can't come up.
    /// </summary>
    private static readonly string[][] s_clothes =
    [
        ["overalls"], ["sundress"], ["raincoat"], ["striped_shirt", "shorts"], ["sweater", "jeans"], ["hoodie", "checked_trousers"],
        ["sun_shirt", "shorts"], ["cardigan", "skirt"], ["hoodie", "jeans"], ["sun_shirt", "skirt"],
    ];

    private static readonly string[] s_shoes = ["leather_shoes", "sneakers", "rain_boots"];

    private static readonly string[] s_extras =
        ["straw_hat", "beanie", "cap", "crown", "flower_crown", "sunglasses", "round_glasses", "scarf", "frog_backpack", "fox_mask"];

    /// <summary>A stranger; the same seed gives the same one in every process.</summary>
    public static Villager Stranger(int seed)
    {
        // Two sources, both fed by the seed: this one picks outfit, shoes and extra in that order,
        // Looks gives body, colours and hair. Reordering the picks or the arrays changes who a
        // given seed yields.
        var chance = new Chance(seed);
        var looks = Looks.Of($"stranger {seed}");
        return new Villager(looks.Build, looks.SkinTone.ToHex(), looks.HairTone.ToHex(),
            [looks.Hair, .. chance.Pick(s_clothes), chance.Pick(s_shoes), chance.Pick(s_extras)]);
    }

    /// <summary>All that <see cref="AddTo(SceneObject?, string)"/> needs.</summary>
    public IEnumerable<string> ListModels() => [Build, "moves", .. Wears];

    /// <summary>Makes the person, who plays one of the people's clips over and over with the face that goes with it.</summary>
    public SceneObject AddTo(SceneObject? parent, string clip)
    {
        var person = AddTo(parent);
        // Clips come from the shared "moves" model, not from the body, which is why ListModels
        // names it too.
        var move = GameModels.Get("moves")!.FindClip(clip)!;
        Ornaments.Play(person, move);
        person.Get<AvatarFace>()!.Show(move.Mood ?? AvatarFace.Usual);
        return person;
    }

    /// <summary>Makes the person with an animator that has no plan yet.</summary>
    public SceneObject AddTo(SceneObject? parent)
    {
        var body = GameModels.Get(Build)!;
        var person = body.AddTo(parent);
        var worn = Array.ConvertAll(Wears, name => GameModels.Get(name)!);
        foreach (var model in worn) PutOn(person, model);
        // Has to follow PutOn, since it walks the renderers below the person and the worn parts
        // must already be there. A model without a "hides" note hides nothing.
        Dye(person, worn.SelectMany(model => model.Notes["hides"]?.AsArray().GetValues<string>() ?? []).ToHashSet());

        person.Add<Animator>();
        person.Add<AvatarFace>(face => face.moods = body.Notes["moods"]!.AsObject());
        return person;
    }

    private static void PutOn(SceneObject person, Model model)
    {
        var skeleton = person.FindChild("Root")!.Transform;
        // A model with this note is rigid and hangs on the named bone. The others are skinned:
        // their parts go under the person and are bound to the body's skeleton, so they bend with
        // it.
        if (model.Notes["worn_at"] is { } spot)
        {
            Ornaments.Add(model.AddTo(new TransformCatalog(skeleton)[(string)spot!].Object));
            return;
        }

        var piece = new SceneObject(model.Name, person);
        WornTemplates.AddSkinnedParts(piece, model);
        foreach (var part in piece.GetAllBelow<SkinnedRenderer>()) part.BindTo(skeleton);
    }

    private void Dye(SceneObject person, HashSet<string> hidden)
    {
        // New materials for each person, so that dyeing one leaves the others as they are. Parts
        // are matched by the name of their material, and other materials stay untouched.
        var skin = new Material("Skin") { Color = Color.Parse(SkinTone) };
        var hair = new Material("Hair") { Color = Color.Parse(HairTone) };
        foreach (var part in person.GetAllBelow<SkinnedRenderer>(inactiveToo: true))
        {
            if (part.Material.Name is "Skin" or "Hair") part.Material = part.Material.Name == "Skin" ? skin : hair;
            if (hidden.Contains(part.Name)) part.Object.SetActive(false);
        }
    }
}
