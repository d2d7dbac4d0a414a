namespace KorvelEngine;

/// <summary>A place for clothes on somebody who never rides.</summary>
public class CustomEquipAttach : EquipAttach
{
    protected override void ShowRide(EquipItem? worn) { }
}
