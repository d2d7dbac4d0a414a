using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Lets what was felled or picked come back after a while.</summary>
public class Regrowth : Script
{
    /// <summary>The thing that came back, or null when the dice or the scene said no.</summary>
    public static SceneObject? SpawnRegrowth(RegrowthData data)
    {
        if (!Chance.Shared.Hits(data.probability) || data.scene != SceneNav.GetCurrentScene()) return null;
        if (CraftData.Get(data.data_id) is not { } craft)
            return SpawnData.Get(data.data_id) is { } spawn ? Spawnable.Create(spawn, data.pos, data.rot, data.scale) : null;

        var grown = Craftable.Create(craft, data.pos);
        if (grown == null) return null;

        grown.Rotation = data.rot;
        grown.Transform.LocalScale *= data.scale;
        return grown;
    }
}
