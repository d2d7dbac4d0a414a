using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The row of eggs, which get new looks after every third grab.</summary>
public class EggsController : Script
{
    public Image[] eggGameObjects = [];

    /// <summary>One look has the same place in all three.</summary>
    public List<Sprite> eggSprites = [], halfUpSprites = [], halfDownSprites = [];

    /// <summary>The number of the next grab with these looks.</summary>
    public int count = 1;

    /// <summary>That of the machine that is open, or null.</summary>
    public static EggsController? instance { get => field == null ? null : field; private set; }

    protected override void OnCreate() => instance = this;

    protected override void OnFirstFrame() => CreateEggs();

    protected override void OnFrame()
    {
        if (count <= 3) return;

        CreateEggs();
        count = 1;
    }

    public void CreateEggs()
    {
        foreach (var egg in eggGameObjects)
        {
            var look = Chance.Shared.Range(0, eggSprites.Count);
            egg.Sprite = eggSprites[look];
            egg.Get<EggManager>()!.SetSprites(halfUpSprites[look], halfDownSprites[look], eggSprites[look]);
        }
    }
}
