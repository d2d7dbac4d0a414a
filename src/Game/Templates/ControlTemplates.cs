using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>What a player steers and watches with, in a scene that is walked through.</summary>
public static class ControlTemplates
{
    public static readonly Template Controls = new("Controls", controls =>
    {
        controls.Add<PlayerControls>();
        controls.Add<GamepadLink>();
        controls.Add<PlayerControlsMouse>(mouse => (mouse.floor_layer, mouse.player_layer) = (Layers.Ground, 1 << Layers.Player));
    });

    /// <summary>It looks over the player's head, so that the horizon stays in the picture.</summary>
    public static readonly Template FollowCamera = new("Camera", eye =>
    {
        var (offset, aim) = (new Vector3(0, 4.2f, -8), new Vector3(0, 2.2f, 0));
        eye.Transform.SetLocalPose(offset, Angles.Look(aim - offset));
        eye.Add<Camera>(camera => (camera.IsMain, camera.FieldOfView) = (true, 42f));
        eye.Add<ClearView>();
        eye.Add<TheCamera>(follow =>
        {
            (follow.follow_offset, follow.follow_target_center) = (offset, aim);
            follow.angle_offset_y = offset.Y - follow.body_height;
            (follow.speed, follow.zoom_speed) = (30f, 0.125f);

            // The right button belongs to the emote wheel.
            follow.freelook_mode = FreelookMode.Never;
        });
    });
}
