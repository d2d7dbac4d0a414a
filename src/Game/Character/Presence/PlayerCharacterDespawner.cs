using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// Removes the copy of a player whose messages have stopped. The owner sends a heartbeat every second, also while its frames stand still.
/// </summary>
public class PlayerCharacterDespawner : NetworkComponent
{
    private const int SilenceSeconds = 30;
    private static readonly TimeSpan s_interval = TimeSpan.FromSeconds(1);

    private NetworkTransform _movement = null!;
    private Timer? _timer;

    // Silence is counted in physics steps, so time in which this program stood still does not count against the others.
    private int _silentSteps;

    protected override void OnCreate()
    {
        if (TheGameplay.Get().isMenuScene) Destroy();
        else _movement = Get<NetworkTransform>()!;
    }

    protected override void OnPhysicsStep()
    {
        if (_timer == null || _movement.Authority) return;

        if (Interlocked.Increment(ref _silentSteps) > MathF.Round(SilenceSeconds / Time.Step)) Object.Destroy();
    }

    protected override void OnDestroy()
    {
        StopTimer();
        base.OnDestroy();
    }

    public override void OnNetworkRegister() => Run(() =>
    {
        if (_movement == null) return;

        _silentSteps = 0;
        _timer ??= new Timer(OnElapsed, null, s_interval, s_interval);
    });

    public override void OnNetworkUnregister() => Run(StopTimer);

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info) => Volatile.Write(ref _silentSteps, 0);

    private void OnElapsed(object? state)
    {
        if (_movement.Authority) SendNetworkMessage(new EmptyMessage());
    }

    private void StopTimer()
    {
        _timer?.Dispose();
        _timer = null;
    }

    /// <summary>The heartbeat: a message without a body.</summary>
    public sealed class EmptyMessage : ComponentMessage
    {
        public override bool Timed => true;

        public override void Write(Writer writer) { }
    }
}
