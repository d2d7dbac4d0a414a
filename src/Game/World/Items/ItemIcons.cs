using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>
/// The pictures of items, each drawn once from its model. In a scene it draws ahead what lies in any inventory, one in a frame, so that a
/// window that opens finds them ready.
/// </summary>
public class ItemIcons : Script
{
    private const int Pixels = 256;
    private const float PauseSeconds = 0.5f;

    private static readonly Dictionary<string, Sprite> s_drawn = Statics.Map<string, Sprite>();

    private float _untilLook;

    public static Sprite? Get(CraftData? data) => data == null ? null : Get(data.icon, data);

    /// <summary>By the name of a model or picture. What nobody made gets a clear one, so that its slot still looks filled.</summary>
    public static Sprite Get(string name, CraftData? of = null)
    {
        if (!s_drawn.TryGetValue(name, out var icon))
        {
            icon = Draw(name, Pixels, of);
            s_drawn[name] = icon;
        }

        return icon;
    }

    /// <summary>Reads the pictures and models of these names on other threads.</summary>
    public static Task Preload(string[] names) =>
        Task.WhenAll(Assets.Preload<Texture>(names.Select(name => $"{name}.png")), GameModels.Preload(names));

    /// <summary>A picture of any size, which nobody keeps.</summary>
    public static Sprite Draw(string name, int pixels, CraftData? of = null)
    {
        if (Assets.Has($"{name}.png") && Assets.Get<Texture>($"{name}.png") is { } painted) return new Sprite(painted) { Name = name };

        var picture = GameModels.Has(name) && GameModels.Get(name) is { } model
            ? ModelPicture.Take(model, pixels, of?.GetModelTurn(), mayLean: of is ItemData { equip_slot: EquipSlot.Hand, model_turn: [] })
            : new Picture(1, 1);
        return new Sprite(new Texture(picture)) { Name = name };
    }

    protected override void OnFrame()
    {
        _untilLook -= Time.UnscaledDelta;
        if (_untilLook <= 0 && Get(FindUndrawn()) == null) _untilLook = PauseSeconds;
    }

    private static ItemData? FindUndrawn()
    {
        foreach (var (_, inventory) in PlayerData.LoadLast().inventories)
            foreach (var (_, entry) in inventory.items)
                if (entry.GetItem() is { } item && !s_drawn.ContainsKey(item.icon)) return item;
        return null;
    }
}
