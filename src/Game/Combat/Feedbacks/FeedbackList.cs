using System.Numerics;

namespace Combat;

/// <summary>Something to see or hear when a rule has acted. Templates choose them; the rules only play them.</summary>
public abstract class Feedback
{
    public bool IsActive = true;

    public abstract void Play(Vector3 position, float intensity);
}

/// <summary>Feedbacks that are played together.</summary>
public sealed class FeedbackList : List<Feedback>
{
    public void Play(Vector3 position, float intensity = 1)
    {
        foreach (var feedback in this)
            if (feedback.IsActive) feedback.Play(position, intensity);
    }
}

/// <summary>Calls what the template gave it: a sound, a flicker of the model, a clip.</summary>
public sealed class CallFeedback(Action call) : Feedback
{
    public override void Play(Vector3 position, float intensity) => call();
}
