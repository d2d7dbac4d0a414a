using System.Globalization;
using System.Net;

namespace Quorrin.Servers;

/// <summary>What a server is told at its start: "--port 5210", or else QUORRIN_PORT in the environment.</summary>
internal sealed class StartOptions
{
    private readonly List<(string Name, string Value)> _given = [];
    private readonly HashSet<string> _asked = [];

    public StartOptions(IEnumerable<string> arguments)
    {
        foreach (var argument in arguments)
        {
            if (argument.StartsWith("--", StringComparison.Ordinal)) _given.Add((argument[2..], ""));
            else if (_given is [.., (var name, "")]) _given[^1] = (name, argument);
            else throw new StartRefusedException($"'{argument}' stands alone; settings look like --port 5210");
        }
    }

    /// <summary>A switch without a value, such as --codes. In the environment it is on with any text.</summary>
    public bool Has(string name) => Given(name).Count > 0 || FromEnvironment(name) != "";

    public string Text(string name, string otherwise = "")
    {
        if (Given(name) is [.., var last]) return last;

        return FromEnvironment(name) is { Length: > 0 } text ? text : otherwise;
    }

    /// <summary>
    /// The full path of a folder. A leading ~ is the home folder also where no shell has replaced it, as on Windows.
    /// </summary>
    public string Folder(string name, string otherwise)
    {
        var path = Text(name, otherwise);
        if (path.Split(Path.DirectorySeparatorChar, Path.AltDirectorySeparatorChar)[0] == "~")
            path = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile) + path[1..];
        return Path.GetFullPath(path);
    }

    /// <summary>Every value of a setting that may be given several times; in the environment blanks part them.</summary>
    public IReadOnlyList<string> All(string name)
    {
        var given = Given(name);
        return given.Count > 0 ? given : FromEnvironment(name).Split(' ', StringSplitOptions.RemoveEmptyEntries);
    }

    public int Number(string name, int otherwise)
    {
        var text = Text(name);
        if (text == "") return otherwise;
        if (int.TryParse(text, CultureInfo.InvariantCulture, out var number) && number >= 0) return number;

        throw new StartRefusedException($"--{name} {text}: this has to be a whole number of 0 or more");
    }

    public IPAddress Address(string name, IPAddress otherwise)
    {
        var text = Text(name);
        return text == "" ? otherwise : ReadAddress(name, text);
    }

    public List<IPAddress> Addresses(string name) => [.. All(name).Select(text => ReadAddress(name, text))];

    /// <summary>Stops the start when a setting was given that nobody asked for; most likely it is misspelt.</summary>
    public void RefuseOthers()
    {
        foreach (var (name, _) in _given)
            if (!_asked.Contains(name))
                throw new StartRefusedException($"--{name} is unknown; there are --{string.Join(", --", _asked.Order())}");
    }

    private static IPAddress ReadAddress(string name, string text) => IPAddress.TryParse(text, out var address)
        ? address
        : throw new StartRefusedException($"--{name} {text}: this has to be an IP address, such as 0.0.0.0 for every network");

    private List<string> Given(string name)
    {
        _asked.Add(name);
        return [.. _given.Where(option => option.Name == name).Select(option => option.Value)];
    }

    private static string FromEnvironment(string name) =>
        Environment.GetEnvironmentVariable("QUORRIN_" + name.Replace('-', '_').ToUpperInvariant()) ?? "";
}

/// <summary>A server cannot start, and whoever started it can help: the message says how.</summary>
internal sealed class StartRefusedException(string message) : Exception(message);
