using KorvelEngine;
using Quorrin.Engine;

/// <summary>One side of a shop's door.</summary>
public class GetInsideManager : Script
{
    public TeleType teleType;
    public ShopHandler shop = null!;

    public void NavigateCharacter(PlayerCharacter character)
    {
        if (!Enum.IsDefined(teleType)) return;

        PositionalSound.Play("doors", teleType == TeleType.In ? "door_open" : "door_close", character.Position);
        shop.UpdateActiveInside(teleType == TeleType.In, character);
    }
}

/// <summary>Which way a door leads.</summary>
public enum TeleType { Out = 0, In = 1 }
