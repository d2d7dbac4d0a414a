using System.Text.Json;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Counts each side's goals up to ten and then starts over. The ball's owner sends each goal to everybody. Newcomers ask, and hear it from
/// whoever knows the score; of two scores the one with the later goal counts.
/// </summary>
public class ScoreBoard : NetworkComponent
{
    /// <summary>The labels are the score.</summary>
    public WorldText[] textScores = [];

    public SoccerBall ball = null!;

    private const int MaxGoals = 10;
    private const int LongestMessage = 64;

    // Two goals are further apart, and a message is hardly ever so long on its way.
    private const double SameMoment = 0.75;

    // The ball's owner answers at once. Of all others, whoever is first saves the rest the answer.
    private const float LongestPause = 2;

    private double? _lastGoal;
    private double? _nextAnswer;

    private readonly Dictionary<int, IScoreBoardDataProvider> _scoreBoardDataProviders = new(2);

    protected override void OnFrame()
    {
        if (Time.UnscaledNow >= _nextAnswer) SendSyncScoreMessage();
    }

    public void RegisterDataProvider(int teamIndex, IScoreBoardDataProvider provider)
    {
        UnregisterDataProvider(teamIndex);
        _scoreBoardDataProviders[teamIndex] = provider;
        provider.OnScore.Add(OnScore);
    }

    public void UnregisterDataProvider(int teamIndex)
    {
        if (_scoreBoardDataProviders.Remove(teamIndex, out var provider)) provider.OnScore.Remove(OnScore);
    }

    public void OnScore(int teamIndex)
    {
        if (ScoreOf(teamIndex) >= MaxGoals) ResetScoreBoard();
        if (ScoreOf(teamIndex) is { } score) textScores[teamIndex].Text = $"{score + 1}";
        _lastGoal = Time.UnscaledNow;
        SendSyncScoreMessage();
        ShowGoal();
    }

    public void ResetScoreBoard()
    {
        foreach (var label in textScores) label.Text = "0";
    }

    public void SendSyncScoreMessage()
    {
        _nextAnswer = null;
        var seconds = _lastGoal is { } goal ? (float)(Time.UnscaledNow - goal) : ScoreBoardSyncMessage.Never;
        SendNetworkMessage(new ScoreBoardSyncMessage(Array.ConvertAll(textScores, label => label.Text), seconds));
    }

    public override void OnNetworkRegister() => SendNetworkMessage(new NetworkMessageRequest(0));

    public override void OnNetworkConnect(Peer peer) => SendNetworkMessage(new NetworkMessageRequest(0), [peer]);

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        if (reader.Available == 0) Run(Answer);
        else if (reader.Available <= LongestMessage && ReadScores(reader) is var (scores, seconds)) Run(() => Compare(scores, seconds));
    }

    private int? ScoreOf(int teamIndex) => int.TryParse(textScores[teamIndex].Text, out var score) ? score : null;

    private void Answer()
    {
        if (ball.IsOwned) SendSyncScoreMessage();
        else AnswerSoon();
    }

    private void AnswerSoon()
    {
        if (_lastGoal != null) _nextAnswer ??= Time.UnscaledNow + Chance.Shared.Range(0, LongestPause);
    }

    /// <summary>Null unless there is a number from 0 to 10 for each side: anybody may send it, and it is shown in the world.</summary>
    private (int[] Scores, float Seconds)? ReadScores(Reader reader)
    {
        try
        {
            var message = ScoreBoardSyncMessage.Read(reader);
            var scores = Array.ConvertAll(message.scoreValues, text => int.TryParse(text, out var n) ? n : -1);
            var isValid = scores.Length == textScores.Length && scores.All(score => score is >= 0 and <= MaxGoals)
                && message.secondsSinceGoal is >= 0 and <= ScoreBoardSyncMessage.Never;
            return isValid ? (scores, message.secondsSinceGoal) : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>Takes a score over, or tells the own one when that is the later.</summary>
    private void Compare(int[] scores, float seconds)
    {
        int[] own = [.. textScores.Select((_, side) => ScoreOf(side) ?? 0)];
        var isSame = scores.SequenceEqual(own);
        if (!isSame && !IsLater(scores, own, seconds))
        {
            AnswerSoon();
            return;
        }

        _nextAnswer = null;
        if (isSame || seconds >= ScoreBoardSyncMessage.Never) return;

        // Somebody may send goals without end.
        var isNews = seconds < SameMoment && !(Time.UnscaledNow - _lastGoal < SameMoment);
        _lastGoal = Time.UnscaledNow - seconds;
        foreach (var (side, score) in scores.Index()) textScores[side].Text = $"{score}";

        // The first goal of a board that starts over is one, too.
        if (isNews && scores.Sum() is var sum && (sum == 1 || sum == own.Sum() + 1)) ShowGoal();
    }

    /// <summary>Of two goals at the same moment the higher score counts, so that all games choose alike.</summary>
    private bool IsLater(int[] scores, int[] own, float seconds)
    {
        if (_lastGoal is not { } goal) return true;

        var later = Time.UnscaledNow - seconds - goal;
        return Math.Abs(later) > SameMoment ? later > 0 : (scores.Sum(), scores[0]).CompareTo((own.Sum(), own[0])) > 0;
    }

    private void ShowGoal()
    {
        if (!ball.IsNearPlayer) return;

        PlayerMessage.ShowGood($"{Languages.Translate("Goal!")} {ScoreOf(1)} : {ScoreOf(0)}");
        TheAudio.SFX("goal", GameSounds.Get("success"));
    }
}

/// <summary>The labels of a score board, as a JSON array of texts, and how long ago the last goal was.</summary>
public sealed class ScoreBoardSyncMessage(string[] values, float seconds) : ComponentMessage
{
    /// <summary>The seconds of somebody who has seen no goal.</summary>
    public const float Never = 1e6f;

    public string[] scoreValues => values;
    public float secondsSinceGoal => seconds;

    /// <summary>Older games send only the labels, mostly at a goal.</summary>
    public static ScoreBoardSyncMessage Read(Reader reader) => new(
        JsonSerializer.Deserialize<string[]>(reader.ReadString() ?? "") ?? [],
        reader.Available >= sizeof(float) ? reader.ReadSingle() : 0);

    public override void Write(Writer writer)
    {
        writer.Write(JsonSerializer.Serialize(values));
        writer.Write(seconds);
    }
}
