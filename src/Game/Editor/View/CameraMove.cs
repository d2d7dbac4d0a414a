using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>The rig of the editor's camera: the wheel zooms, and R and F go through three views, from slanted to high above.</summary>
public class CameraMove : Script
{
    private const float FarthestZoom = 80;
    private const float MetresForNotch = 3, KeyZoomSpeed = 20;
    private const float NearFog = 16.7f, HighViewFog = 31, FogEnd = 66.34f;
    private const int HighestView = 2;

    public Vector3 pos1 = new(0, 7.5f, -6.6f), rot1 = new(49, 0, 0);
    public Vector3 pos2 = new(0, 10, -1.4f), rot2 = new(82, 0, 0);

    /// <summary>Its child.</summary>
    public Camera eye = null!;

    /// <summary>Only the rig outside has one.</summary>
    public HorizonHaze? gom;

    /// <summary>The view: 0, 1 or 2.</summary>
    public int state;

    /// <summary>Metres from the rig back to the camera.</summary>
    public float zoom = 20;

    public float fogdist = NearFog;

    /// <summary>The offset of the haze at this zoom, and its weight: 1 in the slanted view, 0 from above.</summary>
    public float offsetzoom, offsetzoom2 = 1;

    private float _timer = 1;
    private Vector3 _homePos, _homeAngles;
    private float _homeFog, _homeWeight;

    protected override void OnCreate() => Transform.SetLocalPose(pos1, Angles.FromEuler(rot1));

    protected override void OnFrame()
    {
        CameraZoom();
        CameraMode();
        if (gom != null) gom.Material.SetNumber(HorizonHaze.Offset, offsetzoom2 * offsetzoom);
    }

    protected override void OnDisable()
    {
        if (gom != null) gom.Material.SetNumber(HorizonHaze.Offset, 0);
    }

    // After the light of the hour has been set. The haze begins behind what the camera looks at, however far away that is.
    protected override void OnLateFrame()
    {
        var distance = zoom + pos1.Length();
        Scenery.Main.Air.FogStart = fogdist + distance;
        Scenery.Main.Air.FogEnd = FogEnd + 4 * distance;
        eye.FocusDistance = distance;
    }

    private void CameraZoom()
    {
        if (InfoHolder.TakesKeys)
        {
            var notches = Pointer.IsOverInterface ? 0 : Input.Wheel.Y;
            var keys = (Input.IsHeld(Key.Minus) ? 1 : 0) - (Input.IsHeld(Key.Equals) ? 1 : 0);
            zoom = Math.Clamp(zoom - notches * MetresForNotch + keys * KeyZoomSpeed * Time.Delta, 0, FarthestZoom);
        }
        if (eye.Transform.LocalPosition.Z == -zoom) return;

        offsetzoom = -20 - 6 * Math.Clamp(zoom / 10, 0, 1);
        eye.Transform.LocalPosition = new(0, 0, -zoom);
        if (!InfoHolder.isInteriorMode) MakeGrid.current!.SetZoom(zoom);
    }

    private void CameraMode()
    {
        if (InfoHolder.TakesKeys && Input.IsPressed(Key.R)) GoToView(state + 1);
        if (InfoHolder.TakesKeys && Input.IsPressed(Key.F)) GoToView(state - 1);
        if (_timer >= 1) return;

        _timer = MathF.Min(_timer + Time.Delta, 1);
        var share = Math.Clamp(InfoHolder.GetAC(InfoHolder.CameraCurve).At(_timer), 0, 1);
        var place = state == 0 ? pos1 : pos2 + Vector3.UnitY * (state == HighestView ? 10 : 0);
        Transform.LocalPosition = Vector3.Lerp(_homePos, place, share);
        Transform.LocalEuler = Vector3.Lerp(_homeAngles, state == 0 ? rot1 : rot2, share);
        fogdist = float.Lerp(_homeFog, state == HighestView ? HighViewFog : NearFog, share);
        offsetzoom2 = float.Lerp(_homeWeight, state == 0 ? 1 : 0, share);
    }

    private void GoToView(int view)
    {
        if (view is < 0 or > HighestView) return;

        state = view;
        _timer = 0;
        _homePos = Transform.LocalPosition;
        _homeAngles = new(Transform.LocalEuler.X, 0, 0);
        _homeFog = fogdist;
        _homeWeight = offsetzoom2;
    }
}
