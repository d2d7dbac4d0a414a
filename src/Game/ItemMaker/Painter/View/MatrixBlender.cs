using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace Quorrin.ItemMaker;

/// <summary>Blends its camera's projection into another one.</summary>
public class MatrixBlender : Script
{
    /// <summary>Starts from wherever the projection is. With an ease above 1 it begins slowly, or in reverse ends slowly.</summary>
    public void BlendToMatrix(Matrix4x4 targetMatrix, float duration, float ease, bool reverse)
    {
        StopRoutines();
        StartRoutine(async () =>
        {
            var camera = Get<Camera>()!;
            var source = camera.Projection;
            var start = Time.Now;
            while (Time.Now - start < duration)
            {
                var part = (float)(Time.Now - start) / duration;
                camera.Projection = Matrix4x4.Lerp(source, targetMatrix, reverse ? 1 - MathF.Pow(1 - part, ease) : MathF.Pow(part, ease));
                await Wait.NextFrame();
            }

            camera.Projection = targetMatrix;
        });
    }
}
