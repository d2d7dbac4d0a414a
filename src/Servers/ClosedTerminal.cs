using System.Runtime.InteropServices;

namespace Quorrin.Servers;

/// <summary>The terminal window in which a server runs can be closed at any moment. With nohup it hears nothing of that.</summary>
internal static class ClosedTerminal
{
    public static PosixSignalRegistration Watch(Action closed) => PosixSignalRegistration.Create(PosixSignal.SIGHUP, signal =>
    {
        signal.Cancel = true;

        // To write there is an error from now on.
        Console.SetOut(TextWriter.Null);
        Console.SetError(TextWriter.Null);
        closed();
    });
}
