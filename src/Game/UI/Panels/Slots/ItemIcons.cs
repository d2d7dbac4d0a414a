using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>The pictures of items, drawn from their models when they are first asked for.</summary>
public static class ItemIcons
{
    private const int Pixels = 256;

    private static readonly Dictionary<string, Sprite> s_drawn = Statics.Map<string, Sprite>();

    public static Sprite? Get(CraftData? data) => data == null ? null : Get(data.icon);

    /// <summary>By the name of a model or picture. What nobody made gets a clear one, so that its slot still looks filled.</summary>
    public static Sprite Get(string name)
    {
        if (!s_drawn.TryGetValue(name, out var icon)) s_drawn[name] = icon = Draw(name, Pixels);
        return icon;
    }

    /// <summary>Draws what an inventory holds, one icon in a frame, so that its window finds them ready.</summary>
    public static async Task DrawAhead(InventoryData inventory)
    {
        foreach (var item in inventory.items.Select(entry => entry.Value.GetItem()).ToList())
        {
            if (item == null || s_drawn.ContainsKey(item.icon)) continue;

            Get(item);
            await Wait.NextFrame();
        }
    }

    /// <summary>A picture of another size, which nobody keeps.</summary>
    public static Sprite Draw(string name, int pixels)
    {
        if (Assets.Has($"{name}.png") && Assets.Get<Texture>($"{name}.png") is { } painted) return new Sprite(painted) { Name = name };

        var picture = GameModels.Has(name) && GameModels.Get(name) is { } model ? ModelPicture.Take(model, pixels) : new Picture(1, 1);
        return new Sprite(new Texture(picture)) { Name = name };
    }
}
