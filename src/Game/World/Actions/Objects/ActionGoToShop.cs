/*
 * Leaves the way inside to the GetInsideManager of the clicked thing, and does nothing where there
 * is none.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Goes through a shop's door.</summary>
public class ActionGoToShop : SAction
{
    public ActionGoToShop()
    {
        title = "Go in";
        iconAction = Icons.House;
    }

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        var door = select.Get<GetInsideManager>();
        if (door != null) door.NavigateCharacter(character);
    }
}
