using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Puts the local player into the middle of the map on its object, as soon as they stand.</summary>
public class MinimapControl : Script
{
    public PlayerCharacter? player;
    public Artwork playerIcon = new(28, "#FFC63D M14 3L23 24L14 19.4L5 24Z", "#27304F/2.6 M14 3L23 24L14 19.4L5 24Z");

    private Minimap _mapRender = null!;

    protected override void OnCreate() => _mapRender = Get<Minimap>()!;

    protected override void OnLateFrame()
    {
        if (player != null) return;

        player = PlayerCharacter.GetFirst();
        if (player == null) return;

        _mapRender.Followed = player.Transform;
        _mapRender.Marker = playerIcon;
    }
}
