namespace KorvelEngine;

/// <summary>Where something is worn. The value is also its slot number in an equipment inventory.</summary>
public enum EquipSlot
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
