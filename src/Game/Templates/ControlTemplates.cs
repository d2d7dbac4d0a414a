/*
 * Holds the two templates a walkable scene is steered and seen through. Controls gathers the input
 * parts and tells the mouse which layers count as floor and as player. FollowCamera places the
 * main camera behind and above its target and hands the same numbers to the part that follows.
 */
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
        controls.Add<PlayerControlsMouse>(mouse =>
        {
            // The shift binds before the bar, so only Water is turned from a layer number into a
            // mask; Ground goes in as it is and must already be one.
            mouse.floor_layer = Layers.Ground | 1 << Layers.Water;
            mouse.player_layer = 1 << Layers.Player;
        });
    });

    /// <summary>It looks over the player's head, so that the horizon stays in the picture.</summary>
    public static readonly Template FollowCamera = new("Camera", eye =>
    {
        var offset = new Vector3(0, 3.9f, -9.6f);
        var aim = new Vector3(0, 1.6f, 0);
        // The view runs along aim minus offset, (0, -2.3, 9.6), which tilts it about 13 degrees
        // down.
        eye.Transform.SetLocalPose(offset, Angles.Look(aim - offset));
        eye.Add<Camera>(camera =>
        {
            camera.IsMain = true;
            camera.FieldOfView = 42f;
        });
        eye.Add<TransparentBehindFX>(glass =>
        {
            glass.opacity = 0.22f;
            glass.distance = 30f;
            glass.refresh_rate = 0.08f;
        });
        eye.Add<AvatarThroughGround>();
        eye.Add<TheCamera>(follow =>
        {
            // Offset and aim are those of the pose above; change them together there, or the view
            // starts elsewhere than it follows.
            follow.follow_offset = offset;
            follow.follow_target_center = aim;
            follow.angle_offset_y = offset.Y - follow.body_height;
            follow.speed = 30f;
            follow.zoom_speed = 0.125f;

            // The right button belongs to the emote wheel.
            follow.freelook_mode = FreelookMode.Never;
        });
        eye.Add<CameraTakePhoto>(photo =>
        {
            photo.Enabled = false;
            photo.xSpeed = 4;
            photo.ySpeed = 24;
            photo.smoothTime = 12;
            photo.xMinLimit = -200;
            photo.xMaxLimit = 200;
            photo.yMinLimit = -4;
            photo.yMaxLimit = 80;
            photo.distanceMin = 2.5f;
            photo.lookHeight = 0.65f;
        });
    });
}
