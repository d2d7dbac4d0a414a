using System.Globalization;
using System.Numerics;
using System.Reflection;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace Quorrin.Engine;

/// <summary>
/// Answers questions about the running game, for journeys that play it like a person and need to know when to go on. Only with the argument
/// "--witness": each line on standard input is a question, like "scene" or "object Walker", and gets one line of JSON.
/// </summary>
public static class Witness
{
    private static readonly Dictionary<string, Func<string, object?>> s_answers = new()
    {
        ["scene"] = static _ => Scenes.ActiveName,
        ["frame"] = static _ => Time.FrameCount,
        ["time"] = static _ => Time.Now,
        ["scenes"] = static _ => Scenes.Names.Order().ToList(),
        ["census"] = static _ => Census.Take(),
        ["triangles"] = static _ => GraphicsDevice.Current is { } device ? device.TrianglesOf(device.ScreenWidth, device.ScreenHeight) : 0,
        ["shaders"] = static _ => GraphicsDevice.Current?.Shaders.Names.ToList(),
        ["widget"] = FindWidget,
        ["pixel"] = FindPixel,
        ["object"] = static name => Find.Object(name) is var found && found
            ? new[] { found.Position.X, found.Position.Y, found.Position.Z }
            : null,
    };

    internal static void Start(Assembly game)
    {
        const BindingFlags AllStatic = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
        foreach (var method in game.GetTypes().Where(type => type.IsAbstract).SelectMany(type => type.GetMethods(AllStatic)))
            if (method.GetCustomAttribute<QuestionAttribute>() is { } question) s_answers.Add(question.Word, rest => Ask(method, rest));

        Census.Start();
        new Thread(Listen) { IsBackground = true, Name = "Witness" }.Start();
    }

    private static object? Ask(MethodInfo method, string rest) => method.Invoke(null, method.GetParameters().Length == 0 ? [] : [rest]);

    private static void Listen()
    {
        while (Console.In.ReadLine() is { } line) MainThread.Run(() => Answer(line));

        // Whoever asked has gone, and a game that nobody watches should not stay.
        MainThread.Run(App.Quit);
    }

    private static void Answer(string line) => Console.Out.WriteLine($"witness: {Json.Write(Ask(line))}");

    /// <summary>The answer to a question such as "object Walker"; null when nobody knows it.</summary>
    public static object? Ask(string line)
    {
        var parts = line.Split(' ', 2);
        return s_answers.TryGetValue(parts[0], out var known) ? known(parts.Length > 1 ? parts[1] : "") : null;
    }

    // By its text, caption or name: the middle in pixels from the top left, as the mouse counts.
    private static float[]? FindWidget(string name)
    {
        var found = Find.All<Widget>().FindLast(widget => IsShown(widget) && IsCalled(widget, name));
        if (found == null) return null;

        var center = found.ScreenArea.Center;
        return [center.X, Window.Height - center.Y];
    }

    // Of a point in the world, like "60 1.5 38".
    private static float[]? FindPixel(string point)
    {
        if (Cameras.Main == null) return null;

        var pixel = Cameras.Main.ToScreen(
            new Vector3([.. point.Split(' ').Select(number => float.Parse(number, CultureInfo.InvariantCulture))]));
        return [pixel.X, Window.Height - pixel.Y];
    }

    private static bool IsShown(Widget widget)
    {
        for (var at = widget; at; at = at.Parent)
            if (!at.Seen.IsListed || at.Alpha <= 0 || at is Popup { IsOpen: false }) return false;
        return true;
    }

    private static bool IsCalled(Widget widget, string name) =>
        widget.Name == name || TextOf(widget) == name || (widget is TextField { IsInteractable: true } field && field.Caption == name);

    private static string? TextOf(Widget widget) => widget.GetType().GetProperty("Text")?.GetValue(widget) as string;
}
