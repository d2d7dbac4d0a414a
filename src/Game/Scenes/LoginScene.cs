using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The island from afar, and the card on which players sign in.</summary>
public class LoginScene : Scene
{
    protected override void Build() => Add<LoginCanvas>("Sign-in");
}
