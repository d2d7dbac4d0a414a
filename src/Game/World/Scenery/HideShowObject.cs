using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Something that is shown or hidden, and stays so in the saved game. It stands beside a <see cref="UniqueID"/>.</summary>
public class HideShowObject : Script
{
    /// <summary>Holds until it is first shown or hidden.</summary>
    public bool visible_at_start = true;

    private const float FirstMoment = 0.1f;

    private UniqueID unique_id => Get<UniqueID>()!;

    public bool HasUID() => unique_id.HasUID();

    protected override void OnFirstFrame()
    {
        var game = PlayerData.LoadLast();
        var uid = unique_id.unique_id;
        Object.SetActive(game.HasHiddenState(uid) ? !game.IsObjectHidden(uid) : visible_at_start);
        if (!HasUID() && Time.Now < FirstMoment) Log.Error($"UID is empty on {Name}. It is required for HideShowObject");
    }

    public void Show() => unique_id.Show();

    public void Hide() => unique_id.Hide();
}
