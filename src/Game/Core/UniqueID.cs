using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Gives an object an id that lasts, under which the saved game keeps what happened to it.</summary>
public class UniqueID : Script
{
    public string uid_prefix = "";
    public string unique_id = "";

    private const string Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    private const float FirstMoment = 0.1f;

    private static readonly Dictionary<string, UniqueID> s_dictId = Statics.Map<string, UniqueID>();

    private readonly Dictionary<string, string> _subDict = [];

    /// <summary>A random id. Its length is at least the first number and below the second.</summary>
    public static string GenerateUniqueID(int min = 11, int max = 17) =>
        string.Create(Chance.Shared.Range(min, max), 0, static (id, _) =>
        {
            for (var i = 0; i < id.Length; i++) id[i] = Letters[Chance.Shared.Range(0, Letters.Length)];
        });

    /// <summary>It comes from <see cref="GenerateUniqueID"/>. Those of the island and of the game's own values look different.</summary>
    public static bool IsGenerated(string id) =>
        id.Length is >= 11 and < 17 && id.All(char.IsAsciiLetterOrDigit) && id.Any(char.IsAsciiLetterUpper);

    public static bool HasID(string id) => GetByID(id) != null;
    public static SceneObject? GetByID(string id) => s_dictId.TryGetValue(id, out var found) && found != null ? found.Object : null;

    protected override void OnCreate()
    {
        if (!HasUID()) return;

        if (s_dictId.TryGetValue(unique_id, out var other) && other != null && other != this && other.Object.IsActiveInHierarchy
            && !other.IsPendingDestroy)
            Log.Warning(
                $"{Name} has the UID of {other.Name}, '{unique_id}', so they share what is saved of them. Give one another id.", this);
        s_dictId[unique_id] = this;
    }

    protected override void OnFirstFrame()
    {
        if (HasUID())
        {
            if (PlayerData.Get() is { } game && game.IsObjectHidden(unique_id)) Object.SetActive(false);
        }
        else if (Time.Now < FirstMoment)
        {
            Log.Warning($"UID is empty on {Name}. Make sure to generate UIDs with KorvelEngine->Generate UID", this);
        }
    }

    protected override void OnDestroy()
    {
        // What grows back has the id of what is gone, which may still be lying there.
        if (HasUID() && s_dictId.GetValueOrDefault(unique_id) == this) s_dictId.Remove(unique_id);
    }

    public bool HasUID() => unique_id != "";

    /// <summary>The key for one detail of this object, like its water. Empty while it has no id.</summary>
    public string GetSubUID(string sub_tag)
    {
        if (!HasUID()) return "";
        if (!_subDict.TryGetValue(sub_tag, out var uid))
        {
            uid = $"{unique_id}_{sub_tag}";
            _subDict[sub_tag] = uid;
        }

        return uid;
    }

    /// <summary>From now on this is another object for the saved game.</summary>
    public void SetUID(string uid)
    {
        s_dictId.Remove(unique_id);
        unique_id = uid;
        if (HasUID()) s_dictId[uid] = this;
        _subDict.Clear();
    }

    public void GenerateUID() => SetUID(uid_prefix + GenerateUniqueID());

    /// <summary>Switches the object off, also after the next load.</summary>
    public void Hide()
    {
        PlayerData.LoadLast().HideObject(unique_id);
        Object.SetActive(false);
    }

    public void Show()
    {
        PlayerData.LoadLast().ShowObject(unique_id);
        Object.SetActive(true);
    }

    /// <summary>For tools that put a scene together: a new id before the object lives.</summary>
    public void GenerateUIDEditor() => unique_id = uid_prefix + GenerateUniqueID();

    /// <summary>For tools that put a scene together: whoever has no id, or one that an earlier object has too, gets a new one.</summary>
    public static void GenerateAll(IReadOnlyList<UniqueID> objects)
    {
        var used = new HashSet<string>();
        foreach (var one in objects)
            if (one.HasUID() && !used.Add(one.unique_id)) one.unique_id = "";

        foreach (var one in objects)
        {
            if (one.HasUID()) continue;

            do one.GenerateUIDEditor();
            while (!used.Add(one.unique_id));
        }
    }

    /// <summary>For tools that put a scene together: nobody has an id any more.</summary>
    public static void ClearAll(IReadOnlyList<UniqueID> objects)
    {
        foreach (var one in objects) one.unique_id = "";
    }
}
