namespace Quorrin.Engine.Animation;

/// <summary>Moves all tweens on, once a frame, before the frame hooks.</summary>
internal static class Tweens
{
    private static readonly List<Tween> s_all = Statics.List<Tween>();

    static Tweens() => Loop.Motion.Add(MoveAll);

    public static void Add(Tween tween) => s_all.Add(tween);

    public static void ForEach(SceneThing? owner, Action<Tween> action)
    {
        for (var i = s_all.Count - 1; i >= 0; i--)
            if (i < s_all.Count && !s_all[i].IsStep && (ReferenceEquals(owner, null) || ReferenceEquals(s_all[i].Owner, owner)))
                action(s_all[i]);
    }

    // Tweens that start others or end them do it while this runs: new ones stand behind and wait for the next frame.
    private static void MoveAll()
    {
        var count = s_all.Count;
        for (var i = 0; i < count; i++)
        {
            var tween = s_all[i];
            if (tween.IsStep) continue;
            try
            {
                tween.Move(Time.Delta, Time.UnscaledDelta);
            }
            catch (Exception error)
            {
                Log.Exception(error, tween.Owner);
                tween.End();
            }
        }
        s_all.RemoveAll(static tween => tween.HasEnded || tween.IsStep);
    }
}
