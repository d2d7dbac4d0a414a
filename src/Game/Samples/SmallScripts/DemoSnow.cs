using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Samples;

/// <summary>Lets snow rise on some materials for a minute, and begins again.</summary>
public class DemoSnow : Script
{
    public Material[] materials = [];

    protected override void OnCreate() => Show(0);

    protected override void OnFrame() => Show((float)(Time.Now / 50 % 1.2));

    private void Show(float amount)
    {
        foreach (var material in materials) material.SetNumber("_SnowAmount", amount);
    }
}
