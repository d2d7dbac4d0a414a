using Quorrin.Engine;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>What the rules have to tell the player in one line. The interface decides how it is shown.</summary>
public readonly record struct PlayerMessage(string Text, MessageTone Tone, Sprite? Picture)
{
    public static void Show(string text, Sprite? picture = null) => EventBus.Raise(new PlayerMessage(text, MessageTone.Plain, picture));
    public static void ShowGood(string text) => EventBus.Raise(new PlayerMessage(text, MessageTone.Good, null));
    public static void ShowBad(string text) => EventBus.Raise(new PlayerMessage(text, MessageTone.Bad, null));
}

public enum MessageTone { Plain, Good, Bad }
