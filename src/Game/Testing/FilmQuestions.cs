using System.Globalization;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Films movements for whoever animates.</summary>
internal static class FilmQuestions
{
    /// <summary>
    /// "film start 90 3.5 | down W | 12 | up W | 18" makes artifacts/film/start.jpg: what a camera 3.5 metres to the avatar's right sees in
    /// 30 frames of 1/30 s. With "game" in place of the degrees it looks as the game does, from nearer by. Between the strokes stand keys,
    /// numbers of frames and other questions. "every 3" keeps only every third frame from there on. After the distance may stand the name
    /// of a thing to follow instead, such as "PlayerCharacter" for the nearest friend.
    /// </summary>
    [Question("film")]
    private static bool Film(string order)
    {
        var steps = order.Split('|', StringSplitOptions.TrimEntries);
        var player = PlayerCharacter.GetFirst();
        if (player == null || steps[0].Split(' ') is not [var name, var view, .. var rest]) return false;

        Component? star = rest is [_, var other] ? FindNear(player, other) : player;
        if (star == null) return false;

        new SceneObject(name).Add<Film>(film =>
        {
            film.Star = star.Transform;
            film.Degrees = view == "game" ? null : float.Parse(view, CultureInfo.InvariantCulture);
            film.Distance = rest is [var metres, ..] ? float.Parse(metres, CultureInfo.InvariantCulture) : 3.5f;
            film.Steps = steps[1..];
        });
        return true;
    }

    /// <summary>
    /// "views Ultra 14 18.7 23 rain" takes pictures of eight places on the island at three hours and in rain, into artifacts/views/Ultra.
    /// </summary>
    [Question("views")]
    private static bool View(string order)
    {
        if (order.Split(' ') is not [var level, .. var moments] || Quality.Named(level) == null || !Editor.Island.IsWhole) return false;

        new SceneObject("Views").Add<Views>(views =>
        {
            views.Level = level;
            views.Moments = moments;
        });
        return true;
    }

    [Question("filming")]
    private static bool IsFilming() => Find.First<Film>() != null || Find.First<Views>() != null;

    [Question("emote")]
    private static void Emote(string emotion)
    {
        if (PlayerCharacter.GetFirst().IsAlive(out var player)) player.Emotions!.PlayEmotion(Enum.Parse<EmotionType>(emotion));
    }

    /// <summary>Puts something a metre before the player, like "bed".</summary>
    [Question("make")]
    private static bool Make(string template)
    {
        var player = PlayerCharacter.GetFirst();
        return player != null && Template.Get(template)?.Make(player.Position + player.Transform.Forward) != null;
    }

    [Question("hurt")]
    private static void Hurt(string points)
    {
        if (PlayerCharacter.GetFirst().IsAlive(out var player)) player.Combat!.TakeDamage(int.Parse(points, CultureInfo.InvariantCulture));
    }

    /// <summary>"act horse Ride" does what the menu of the nearest horse offers under that name.</summary>
    [Question("act")]
    private static bool Act(string order)
    {
        var player = PlayerCharacter.GetFirst();
        if (player == null || order.Split(' ', 2) is not [var name, var title]) return false;

        var thing = FindNear(player, name);
        var action = thing == null ? null : thing.actions.Find(one => one.title == title);
        if (action != null) action.DoAction(player, thing!);
        return action != null;
    }

    private static Selectable? FindNear(PlayerCharacter player, string name) =>
        Nearest.Among(Selectable.GetAll().FindAll(one => one.Name == name && !one.IsOwnAvatar()), player.Position, 20);
}
