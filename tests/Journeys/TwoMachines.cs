using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Quorrin.Journeys;

/// <summary>
/// Two machines in a network of their own, made of Linux network namespaces. As behind many home routers, the host does not reach its own
/// public address. Where the system makes none, which takes root, both are this machine.
/// </summary>
internal sealed partial class TwoMachines : IDisposable
{
    private const int NewNetwork = 0x40000000;   // CLONE_NEWNET

    private readonly string _host = $"quorrin-host-{Environment.ProcessId}";
    private readonly string _friend = $"quorrin-friend-{Environment.ProcessId}";

    /// <param name="address">Where the friend reaches the host, in a network of 256 addresses.</param>
    public TwoMachines(string address)
    {
        var friendAddress = address[..(address.LastIndexOf('.') + 1)] + (address.EndsWith(".9") ? "8" : "9");
        AreReal = OperatingSystem.IsLinux()
            && Ip($"netns add {_host}") && Ip($"netns add {_friend}")
            && Ip($"link add cable netns {_host} type veth peer name cable netns {_friend}")
            && Join(_host, address) && Join(_friend, friendAddress)
            && Ip($"-n {_host} rule add pref 10 lookup local") && Ip($"-n {_host} rule del pref 0")
            && Ip($"-n {_host} rule add pref 1 iif lo to {address} unreachable");
    }

    public bool AreReal { get; }

    /// <summary>What the work starts runs on the host's machine.</summary>
    public T OnHost<T>(Func<T> work) => Run(_host, work);

    public T OnFriend<T>(Func<T> work) => Run(_friend, work);

    public void Dispose()
    {
        Ip($"netns del {_host}");
        Ip($"netns del {_friend}");
    }

    private static bool Join(string machine, string address) =>
        Ip($"-n {machine} link set lo up") && Ip($"-n {machine} addr add {address}/24 dev cable") && Ip($"-n {machine} link set cable up");

    private static bool Ip(string command)
    {
        try
        {
            using var ip = Process.Start(new ProcessStartInfo("ip", command) { RedirectStandardError = true })!;
            ip.WaitForExit();
            return ip.ExitCode == 0;
        }
        catch (Win32Exception)
        {
            return false;
        }
    }

    // A thread hands its network on to the processes that it starts.
    private T Run<T>(string machine, Func<T> work)
    {
        if (!AreReal) return work();

        var result = new TaskCompletionSource<T>();
        new Thread(() =>
        {
            try
            {
                using var network = File.OpenHandle($"/run/netns/{machine}");
                if (EnterNamespace((int)network.DangerousGetHandle(), NewNetwork) != 0)
                    throw new InvalidOperationException($"{machine} cannot be entered.");

                result.SetResult(work());
            }
            catch (Exception error)
            {
                result.SetException(error);
            }
        }).Start();
        return result.Task.GetAwaiter().GetResult();
    }

    [LibraryImport("libc", EntryPoint = "setns")]
    private static partial int EnterNamespace(int file, int kind);
}
