using Corvane.Scene.Core;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Announces new players, and notifies a scene of them.</summary>
public class NetcodePlayerSpawner : NetworkComponent
{
    public Signal OnNewPlayerConnected { get; set; } = new();

    public void InvokeOnNewPlayerConnected() => OnNewPlayerConnected.Raise();
}
