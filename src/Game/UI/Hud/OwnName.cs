using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Writes the name of whoever is signed in on the label of its object.</summary>
public class OwnName : Script
{
    protected override void OnFirstFrame() => Get<Label>()!.Text = Singleton.Get<SingletonMasterClient>().Username ?? "";
}
