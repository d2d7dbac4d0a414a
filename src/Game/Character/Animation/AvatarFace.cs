using System.Text.Json.Nodes;
using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace KorvelEngine;

/// <summary>
/// Changes eyes, mouth and brows with the movement that plays, and blinks. It follows the animation alone, so copies of others do it too.
/// </summary>
public class AvatarFace : Script
{
    public const string Usual = "Smile";

    /// <summary>For each mood the names of the parts that make it, as the body's model notes them.</summary>
    public JsonObject moods = [];

    private const string Blinking = "Blink";
    private const float BlinkSeconds = 0.1f;

    private readonly Dictionary<string, SceneObject?[]> _parts = [];
    private double _blinksUntil = double.PositiveInfinity;

    public string Mood { get; private set; } = Usual;

    protected override void OnCreate() => Get<Animator>()!.Marked.Add(OnMark);

    protected override void OnFrame()
    {
        if (Time.Now < _blinksUntil) return;

        _blinksUntil = double.PositiveInfinity;
        if (Mood == Blinking) Show(Usual);
    }

    public void Show(string mood)
    {
        if (mood == Mood || !moods.ContainsKey(mood)) return;

        Switch(Mood, false);
        Switch(mood, true);
        Mood = mood;
    }

    private void OnMark(string mark)
    {
        if (mark != "blink" || Mood != Usual) return;

        Show(Blinking);
        _blinksUntil = Time.Now + BlinkSeconds;
    }

    private void Switch(string mood, bool on)
    {
        if (!_parts.TryGetValue(mood, out var parts))
        {
            parts = FindParts(mood);
            _parts[mood] = parts;
        }

        foreach (var part in parts)
            if (part != null) part.SetActive(on);
    }

    private SceneObject?[] FindParts(string mood) => [.. moods[mood]!.AsArray().Select(name => Object.FindChild((string)name!))];
}
