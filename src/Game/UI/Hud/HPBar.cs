using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Floats over a damaged thing and shows what is left of it.</summary>
public class HPBar : Script
{
    public static readonly Template Template = new("HPBar", Compose);

    public Bar fill = null!;
    public Destructible? target;

    private Widget canvas_group = null!;

    protected override void OnFrame()
    {
        if (target == null || target.IsDead())
        {
            Object.Destroy();
            return;
        }

        var camera = TheCamera.Get();
        if (camera != null) Rotation = camera.GetFacingRotation();
        fill.FillAmount = target.hp / (float)target.max_hp;
        canvas_group.Alpha = fill.FillAmount < 0.999f ? 1 : 0;
    }

    private static void Compose(SceneObject root)
    {
        var canvas = root.Add<Canvas>();
        canvas.Kind = CanvasKind.InWorld;
        canvas.Size = new Vector2(118, 22);
        canvas.Alpha = 0;
        root.Transform.LocalScale = new Vector3(0.008f);
        var frame = canvas.AddWidget<Panel>("Frame").Fill();
        frame.Look = Look.Glass;
        frame.Corner = 10;
        root.Add<HPBar>(bar =>
        {
            bar.canvas_group = canvas;
            bar.fill = frame.AddWidget<Bar>().Fill(4);
        });
    }
}
