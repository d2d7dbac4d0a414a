/*
 * Sets up the room, the mannequin and a camera that circles it, then hands the materials, the
 * mannequin and the camera's photo component to the screen. The mannequin has to exist before the
 * camera is set up, since its character is the target.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine;

namespace Quorrin.ItemMaker;

/// <summary>Where the painted models are tried on and photographed.</summary>
[Scene(SceneNameConfig.WARDROBE_SCENE)]
public class WardrobeScene : Scene
{
    protected override void Build()
    {
        // It comes along from the menu, but not from the model choice.
        var materials = Find.First<MaterialManager>();
        if (materials == null) materials = Add<MaterialManager>("Material manager");

        Studio.AddRoom();
        var mannequin = new Mannequin();
        var camera = Studio.AddCamera(tilt: 9, fieldOfView: 57);
        camera.Object.Add<CameraTargetManager>(orbit =>
        {
            orbit.target = mannequin.character.Transform;
            // Both this start and normalDistance have to lie between distanceMin and distanceMax,
            // here 1 and 4.
            orbit.distance = 2.6f;
            orbit.distanceMin = 1;
            orbit.distanceMax = 4;
            orbit.normalDistance = 2.15f;
            orbit.normalHeight = 0.68f;
            orbit.normalLensShift = Vector2.Zero;
            orbit.xSpeed = 10;
            orbit.photoYSpeed = 7;
            orbit.smoothTime = 5;
            orbit.groundHitPos = 0.15f;
        });
        WardrobeScreen.Add(materials, mannequin, camera.Object.Add<CameraPhoto>());
    }
}
