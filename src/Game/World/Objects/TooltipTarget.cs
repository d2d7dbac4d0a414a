using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>Gives a thing a name and a line for the tooltip and for the head of its menu.</summary>
public class TooltipTarget : Script
{
    public TooltipTargetType type;
    public string title = "";
    public string text = "";

    /// <summary>The name of a model or picture; empty for none.</summary>
    public string icon = "";

    public (string Title, string Text, Sprite? Icon) Describe()
    {
        if (type == TooltipTargetType.Custom || Definition() is not { } data) return (title, text, icon == "" ? null : ItemIcons.Get(icon));

        var count = Get<Item>().IsAlive(out var stack) && stack.quantity > 1 ? $" × {stack.quantity}" : "";
        return (Languages.Translate(data.title) + count, data.desc, ItemIcons.Get(data));
    }

    private CraftData? Definition() => DataOf<Construction>() ?? DataOf<Plant>() ?? DataOf<Item>() ?? DataOf<Character>();
    private CraftData? DataOf<T>() where T : Craftable => Get<T>().IsAlive(out var thing) ? thing.GetData() as CraftData : null;
}

/// <summary>Whether the words are those of the thing's definition, where it has one, or its own.</summary>
public enum TooltipTargetType { Automatic = 0, Custom = 10 }
