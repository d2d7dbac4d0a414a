using System.Text.Json.Serialization;

namespace Quorrin.Servers.Master;

/// <summary>Where something is worn. The numbers are those of the game, and stored.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<EquipSlot>))]
internal enum EquipSlot
{
    None = 0,
    Hand = 10,
    Head = 20,
    Body = 30,
    Feet = 40,
    Backpack = 50,
    Accessory = 60,
    Shield = 70,
    Pants = 80,
    Hair = 90,
    Face = 100,
    Set = 110,
    Glasses = 120,
    Pet = 130,
    Vehicle = 140,
}
