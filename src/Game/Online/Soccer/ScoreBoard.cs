using System.Text.Json;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// Counts each side's goals up to ten and then starts over. The ball's owner sends the score to everybody, and to newcomers on request.
/// </summary>
public class ScoreBoard : NetworkComponent
{
    /// <summary>The labels are the score.</summary>
    public WorldText[] textScores = [];

    public SoccerBall ball = null!;

    private const int MaxGoals = 10;
    private const int LongestMessage = 64;

    private readonly Dictionary<int, IScoreBoardDataProvider> _scoreBoardDataProviders = new(2);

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
        SendSyncScoreMessage();
        ShowGoal();
    }

    public void ResetScoreBoard()
    {
        foreach (var label in textScores) label.Text = "0";
    }

    public void SendSyncScoreMessage() => SendNetworkMessage(new ScoreBoardSyncMessage(Array.ConvertAll(textScores, label => label.Text)));

    public override void OnNetworkRegister() => SendNetworkMessage(new NetworkMessageRequest(0));

    public override void OnNetworkConnect(Peer peer) => SendNetworkMessage(new NetworkMessageRequest(0), [peer]);

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        if (reader.Available == 0) Run(Answer);
        else if (reader.Available <= LongestMessage && ReadScores(reader) is { } scores) Run(() => Show(scores));
    }

    private int? ScoreOf(int teamIndex) => int.TryParse(textScores[teamIndex].Text, out var score) ? score : null;

    private void Answer()
    {
        if (ball.IsOwned) SendSyncScoreMessage();
    }

    /// <summary>Null unless there is a number from 0 to 10 for each side: anybody may send it, and it is shown in the world.</summary>
    private int[]? ReadScores(Reader reader)
    {
        try
        {
            var scores = Array.ConvertAll(ScoreBoardSyncMessage.Read(reader).scoreValues, text => int.TryParse(text, out var n) ? n : -1);
            return scores.Length == textScores.Length && scores.All(score => score is >= 0 and <= MaxGoals) ? scores : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private void Show(int[] scores)
    {
        var added = scores.Select((score, side) => score - ScoreOf(side)).Sum();
        foreach (var (side, score) in scores.Index()) textScores[side].Text = $"{score}";
        if (added == 1) ShowGoal();
    }

    private void ShowGoal()
    {
        if (!ball.IsNearPlayer) return;

        PlayerMessage.ShowGood($"{Languages.Translate("Goal!")} {ScoreOf(1)} : {ScoreOf(0)}");
        TheAudio.SFX("goal", GameSounds.Get("success"));
    }
}

/// <summary>The labels of a score board, as a JSON array of texts.</summary>
public sealed class ScoreBoardSyncMessage(string[] values) : ComponentMessage
{
    public string[] scoreValues => values;

    public static ScoreBoardSyncMessage Read(Reader reader) => new(JsonSerializer.Deserialize<string[]>(reader.ReadString() ?? "") ?? []);

    public override void Write(Writer writer) => writer.Write(JsonSerializer.Serialize(values));
}
