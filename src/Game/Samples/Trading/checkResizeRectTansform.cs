using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Samples;

/// <summary>Redraws the chart beside it when its size or the widths of its lines have changed.</summary>
public class checkResizeRectTansform : Script
{
    private GenerateDataStream _xmlScript = null!;
    private (Vector2 Size, float Wick, float Body, int GridLine, int Bands) _drawn;

    private (Vector2, float, float, int, int) Wanted =>
        (Get<Widget>()!.Size, _xmlScript.L_width, _xmlScript.M_width, _xmlScript.HL_width, _xmlScript.nb__div);

    protected override void OnFirstFrame()
    {
        _xmlScript = Get<GenerateDataStream>()!;
        _drawn = Wanted;
    }

    protected override void OnPhysicsStep()
    {
        if (_drawn == Wanted) return;

        _drawn = Wanted;
        _xmlScript.replot();
    }
}
