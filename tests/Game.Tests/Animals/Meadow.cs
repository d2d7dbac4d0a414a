using System.Numerics;
using KorvelEngine;
using Quorrin.Game.Tests.Avatar;
using Quorrin.Game.Tests.Core;

namespace Quorrin.Game.Tests.Animals;

/// <summary>Ana's meadow with the rules of the island, the real animals and a clock to turn.</summary>
internal sealed class Meadow : AvatarWorld
{
    private readonly Clock _clock = new() { Now = DateTime.UtcNow };

    public Meadow() : base(rules =>
    {
        rules.destructibleHpEnabled = true;
        rules.animalProduceEnabled = true;
        rules.playerAttributesEnabled = true;
    })
    {
        GameTemplates.Register();
        Time.Device = _clock;
        Frame();
    }

    public static PlayerData Saved => PlayerData.LoadLast();

    /// <summary>One that a player has set down.</summary>
    public static Character Put(string id, float x, float z) => Character.Create(CharacterData.Get(id)!, new Vector3(x, 0, z));

    /// <summary>Something that belongs to the scene, under a uid that is the same at every visit.</summary>
    public static SceneObject Place(string template, float x, float z)
    {
        var placed = Template.Get(template)!.Make(new Vector3(x, 0, z));
        placed.Get<UniqueID>()!.SetUID($"{template} at {x} {z}");
        return placed;
    }

    public float DistanceTo(Component thing) => Vector3.Distance(Player.Position, thing.Position);

    public void PassMinutes(int minutes)
    {
        _clock.Now += TimeSpan.FromMinutes(minutes);
        Frame();
    }

    /// <summary>Fails after so many seconds of game time.</summary>
    public void Expect(string what, Func<bool> condition, float seconds = 30)
    {
        for (var frame = 0; frame < seconds * 60 && !condition(); frame++) Frame();
        Assert.True(condition(), $"Waited in vain for {what}.");
    }

    /// <summary>Makes the saved animals anew, as a load does.</summary>
    public void ReloadAnimals()
    {
        foreach (var animal in Character.GetAll().ToArray()) animal.Object.DestroyNow();
        foreach (var uid in Saved.trained_characters.Keys.ToArray()) Character.Spawn(uid, null);
    }
}
