/*
 * Once Listen has subscribed Show to the event bus, the tone of each PlayerMessage picks its
 * toast, and only a message neither Good nor Bad passes its picture along.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Shows every <see cref="PlayerMessage"/> as a toast, in all scenes.</summary>
public static class MessageToasts
{
    public static void Listen() => EventBus.Listen<PlayerMessage>(Show);

    private static void Show(PlayerMessage message)
    {
        if (message.Tone == MessageTone.Good) Toasts.ShowGood(message.Text);
        else if (message.Tone == MessageTone.Bad) Toasts.ShowBad(message.Text);
        else Toasts.Show(message.Text, message.Picture);
    }
}
