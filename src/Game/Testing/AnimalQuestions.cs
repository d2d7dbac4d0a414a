using System.Globalization;
using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>What journeys may ask about animals, and the short cuts that take them there.</summary>
internal static class AnimalQuestions
{
    /// <summary>Everything that looks like an animal, also other players' pets and horses.</summary>
    [Question("animals")]
    private static List<Sighting> Animals(string name) =>
        Find.All<CreatureLook>().FindAll(look => name == "" || look.Name == name).ConvertAll(look => new Sighting(look));

    /// <param name="place">x and z.</param>
    [Question("put")]
    private static bool TryPutPlayer(string place)
    {
        var goal = Array.ConvertAll(place.Split(' '), text => float.Parse(text, CultureInfo.InvariantCulture));
        var player = PlayerCharacter.GetFirst();
        if (player != null) player.Position = Island.OnGround(new Vector3(goal[0], 0, goal[1]));
        return player != null;
    }

    [Question("wear")]
    private static bool TryWear(string item)
    {
        var player = PlayerCharacter.GetFirst();
        if (player != null) player.Inventory.GainItem(player.EquipData, ItemData.Get(item), 1);
        return player != null;
    }

    private sealed class Sighting(CreatureLook look)
    {
        public readonly string name = look.Name;
        public readonly float x = look.Position.X, y = look.Position.Y, z = look.Position.Z;
    }
}
