/*
 * Draws a pose the first time Get is asked for it and keeps the sprite under the pose's position
 * in Mannequin.Poses. For this a dressed figure and a camera are set up in a booth, rendered once
 * and removed.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>Small pictures of the poses, each drawn once.</summary>
public static class PosePictures
{
    private const int Pixels = 192;

    private static readonly Villager s_model = new("female", "F7CDAA", "8A4F38", "bob", "overalls", "sneakers");
    private static readonly Dictionary<int, Sprite> s_drawn = Statics.Map<int, Sprite>();

    public static Sprite Get(int pose) => s_drawn.TryGetValue(pose, out var known) ? known : s_drawn[pose] = Draw(Mannequin.Poses[pose]);

    private static Sprite Draw(Clip pose)
    {
        // On a layer that the studio's camera does not see.
        var booth = new SceneObject("Photo booth");
        var person = s_model.AddTo(booth, pose.Name);
        person.Rotation = Angles.FromEuler(0, 160, 0);
        // Moves the animation on before the picture is taken, as nothing else advances it within
        // this call.
        person.Get<Animator>()!.Move(1);
        // Has to follow AddTo, so that the figure is in the booth and gets the layer too; the
        // camera below draws this layer alone.
        booth.SetLayerOfAll(Layers.Painting);

        using var target = new RenderTarget(Pixels, Pixels);
        AddCamera(booth).Render(target, 1 << Layers.Painting);
        // Gone at once, so that a second pose drawn in the same frame does not find this figure in
        // its picture.
        booth.DestroyNow();
        return new Sprite(new Texture(target.ReadPixels()));
    }

    private static Camera AddCamera(SceneObject booth) =>
        new SceneObject("Camera", booth) { Position = new Vector3(0, 0.77f, -4) }.Add<Camera>(camera =>
        {
            // Draws only when Render is called, never by itself to the window.
            camera.Enabled = false;
            camera.FieldOfView = 23;
            camera.HasClearGround = true;
            camera.OwnQuality = new Quality { HasFarBlur = false, HasBloom = false, HasOcclusion = false, HasSmoothEdges = false };
            camera.HasShadows = false;
        });
}
