/*
 * Shows up only on things with an ExternalBrowserOpener and calls its OpenLink, which gets no
 * address from here, so the page is that component's matter.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Opens the web page of a thing in the player's browser.</summary>
public class ActionGoToWebsite : SAction
{
    public ActionGoToWebsite()
    {
        title = "Open the page";
        iconAction = Icons.Book;
    }

    public override bool CanDoAction(PlayerCharacter character, Selectable select) => select.Object.Has<ExternalBrowserOpener>();

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        if (select.Get<ExternalBrowserOpener>().IsAlive(out var opener)) opener.OpenLink();
    }
}
