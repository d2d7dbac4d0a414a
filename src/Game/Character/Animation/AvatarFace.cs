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

    public string Mood { get; private set; } = Usual;

    protected override void OnCreate() => Get<Animator>()!.Marked.Add(OnMark);

    public void Show(string mood)
    {
        if (mood == Mood || !moods.ContainsKey(mood)) return;

        Switch(Mood, false);
        Switch(Mood = mood, true);
    }

    private void OnMark(string mark)
    {
        if (mark != "blink" || Mood != Usual) return;

        Show(Blinking);
        Delay(BlinkSeconds, () =>
        {
            if (Mood == Blinking) Show(Usual);
        });
    }

    private void Switch(string mood, bool on)
    {
        foreach (var name in moods[mood]!.AsArray())
        {
            var part = Object.FindChild((string)name!);
            if (part != null) part.SetActive(on);
        }
    }
}
