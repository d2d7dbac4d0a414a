using KorvelEngine.UsernameSystem;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.ChatSystem;

/// <summary>Composes what is seen of chat and name tags.</summary>
public static class Talk
{
    /// <summary>The chat in its corner, and tags and bubbles below everything else on the screen.</summary>
    public static void AddTo(Widget display)
    {
        UIPlayerChat.AddTo(display.AddEdges());

        // They move in every frame; on a canvas of their own they leave the others at rest.
        var overheads = new SceneObject("Over the heads") { Layer = Layers.UI }.Add<Canvas>(canvas => canvas.Order = -1);
        overheads.Object.Add<UIPlayerUsername>();
        var tags = overheads.AddWidget<Widget>("Name tags").Fill().Object.Add<UIPlayerUsernameDisplayManager>(all => all.display = display);
        overheads.AddWidget<Widget>("Bubbles").Fill().Object.Add<UIChatBubbleManager>(bubbles =>
        {
            bubbles.display = display;
            bubbles.tags = tags;
        });
    }

    /// <summary>Lets an avatar of the shared world show its player's name and words.</summary>
    public static void AddListeners(SceneObject avatar)
    {
        avatar.Add<PlayerUsernameListener>();
        avatar.Add<PlayerChatSystemListener>();
    }
}
