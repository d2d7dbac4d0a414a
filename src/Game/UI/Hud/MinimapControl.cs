using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Puts the local player into the middle of the map on its object, as soon as they stand.</summary>
public class MinimapControl : Script
{
    public PlayerCharacter? player;

    private Minimap m_map_render = null!;

    protected override void OnCreate() => m_map_render = Get<Minimap>()!;

    protected override void OnLateFrame()
    {
        if (player != null) return;

        player = PlayerCharacter.GetFirst();
        if (player != null) m_map_render.Followed = player.Transform;
    }
}
