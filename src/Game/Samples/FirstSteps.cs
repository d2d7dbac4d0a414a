using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The smallest scene that does something: it ends when Escape is pressed.</summary>
public class FirstSteps : Scene
{
    protected override void Build() => Add<Leaver>("Leaver");
}

public class Leaver : Script
{
    protected override void OnFrame()
    {
        if (Input.IsPressed(Key.Escape)) App.Quit();
    }
}
