using Corvane.Scene.Core;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Where a scene can announce and hear that a new player has come.</summary>
public class NetcodePlayerSpawner : NetworkComponent
{
    public Signal OnNewPlayerConnected { get; set; } = new();

    public void InvokeOnNewPlayerConnected() => OnNewPlayerConnected.Raise();
}
