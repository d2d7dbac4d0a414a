using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>Lends out the bars that show how long a fighter still has to stand on a piece of loot.</summary>
public class UIPanelPickableBarPool : Script
{
    /// <summary>The templates by key; the first counts as the default one.</summary>
    public List<UIPanelPickableBarPair> pairPanels = [];

    /// <summary>Bars made at once when none of a kind is idle.</summary>
    public int expandCount = 2;

    /// <summary>The height in the world at which bars lie.</summary>
    public float offsetYSpawnItem = 0.06f;

    private static UIPanelPickableBarPool? s_instance;

    private readonly List<UIPanelPickableBarPair> _objects = [];

    /// <summary>Null in a scene without screens.</summary>
    public static UIPanelPickableBarPool? Instance => s_instance == null ? null : s_instance;

    public static UIPanelPickableBarPool AddTo(Widget parent) =>
        parent.AddWidget<Widget>("Pickup bars").Fill().Object.Add<UIPanelPickableBarPool>(pool => pool.pairPanels =
        [
            new(UIPanelPickableBarPairType.Default, UIPanelPickableBar.AddTo(pool.Object, width: 128)),
            new(UIPanelPickableBarPairType.Small, UIPanelPickableBar.AddTo(pool.Object, width: 88)),
        ]);

    protected override void OnCreate()
    {
        s_instance = this;
        if (pairPanels.Count > 0) pairPanels[0] = pairPanels[0] with { Key = UIPanelPickableBarPairType.Default };
    }

    public UIPanelPickableBar Get(UIPanelPickableBarPairType key)
    {
        var panel = FindIdle(key);
        if (panel == null)
        {
            var template = pairPanels.First(pair => pair.Key == key).Value;
            for (var i = 0; i < expandCount; i++) _objects.Add(new UIPanelPickableBarPair(key, template.CopyTo(Object)));
            panel = _objects[^expandCount].Value;
        }

        panel.Object.SetActive(true);
        return panel;
    }

    /// <summary>The bar counts hundredths of a second.</summary>
    public UIPanelPickableBar GetAndSetPosition(Vector3 position, float duration, UIPanelPickableBarPairType key)
    {
        var panel = Get(key);
        panel.WorldPosition = position with { Y = offsetYSpawnItem };
        panel.bar.max_value = (int)Math.Round(duration * 100.0);
        panel.bar.SetValue(0);
        return panel;
    }

    public void Release(ref UIPanelPickableBar? panel)
    {
        if (panel != null) panel.Object.SetActive(false);
        panel = null;
    }

    private UIPanelPickableBar? FindIdle(UIPanelPickableBarPairType key)
    {
        foreach (var pair in _objects)
            if (pair.Key == key && !pair.Value.Object.IsActive) return pair.Value;

        return null;
    }
}

public enum UIPanelPickableBarPairType { Default = 0, Small = 1 }

public sealed record UIPanelPickableBarPair(UIPanelPickableBarPairType Key, UIPanelPickableBar Value);
