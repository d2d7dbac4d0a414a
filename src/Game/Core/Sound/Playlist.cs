using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Plays the island's music, one piece after the other. By itself it is for scenes without a game, which has its own.</summary>
public class Playlist : Script
{
    /// <summary>The one for background music.</summary>
    public const string Channel = "music";

    private const float Volume = 0.4f;

    // A piece is read while the one before it ends.
    private const float ReadingSeconds = 6;

    private static string s_last = "";

    /// <summary>Gives a scene its music.</summary>
    public static void Add(SceneObject holder)
    {
        holder.Add<TheAudio>();
        holder.Add<Playlist>();
    }

    protected override void OnFirstFrame() => StartRoutine(() => KeepPlaying(GameContent.Get().Game.music_playlist, static () => true));

    /// <summary>A piece that plays already is left to end, wherever it began.</summary>
    /// <param name="names">Each piece is one of these by chance, but not the last one again.</param>
    /// <param name="isWanted">While it is false, no new piece begins.</param>
    public static async Task KeepPlaying(List<string> names, Func<bool> isWanted)
    {
        var tracks = names.FindAll(GameSounds.HasTrack);
        Func<bool> isNear = () => isWanted() && SecondsLeft() < ReadingSeconds;
        Func<bool> isDue = () => isWanted() && SecondsLeft() == 0;
        while (tracks.Count > 0)
        {
            await Wait.Until(isNear);
            var others = tracks.FindAll(static name => name != s_last);
            s_last = Chance.Shared.Pick(others.Count > 0 ? others : tracks);
            if (await GameSounds.ReadTrack(s_last) is { } track)
            {
                await Wait.Until(isDue);
                TheAudio.Music(Channel, track, Volume, loop: false);
            }
            else
            {
                tracks.Remove(s_last);
            }
        }
    }

    // A loop is the music of a scene that the player has left.
    private static float SecondsLeft()
    {
        if (!TheAudio.Get().IsAlive(out var audio)) return float.PositiveInfinity;

        var source = audio.GetMusicChannel(Channel);
        return source == null || source.Loops ? 0 : source.SecondsLeft;
    }
}
