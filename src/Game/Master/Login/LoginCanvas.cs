/*
 * Starts the unattended sign-in on creation when the command line wants it.
 */
using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>Signs players in.</summary>
public partial class LoginCanvas : Script
{
    protected override void OnCreate()
    {
        if (CommandLineSignIn.IsWanted) InitNPCServer();
    }
}
