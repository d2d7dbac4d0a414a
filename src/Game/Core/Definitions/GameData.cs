namespace KorvelEngine;

/// <summary>Numbers that the whole game turns on.</summary>
public class GameData : SData
{
    /// <summary>Game hours for each real hour.</summary>
    public float game_time_mult = 1f;

    public float start_day_time;
    public float end_day_time = 24f;

    public float day_light_dir_intensity = 1f;
    public float day_light_ambient_intensity = 1f;
    public float night_light_dir_intensity = 0.2f;
    public float night_light_ambient_intensity = 0.5f;
    public bool rotate_shadows = true;

    /// <summary>
    /// How often the objects far away are switched off, how far that is, and how far ahead of the camera's target it is measured.
    /// </summary>
    public float optim_refresh_rate = 0.5f;
    public float optim_distance_multiplier = 1f;
    public float optim_facing_offset = 10f;
    public bool optim_turn_off_gameobjects;

    /// <summary>The pages of recipes that need no station.</summary>
    public List<GroupData> craft_groups = [];

    public List<string> music_playlist = [];

    private static readonly GameData s_plain = new();

    /// <summary>That of the scene's <see cref="TheData"/>; plain numbers in a scene without one.</summary>
    public static GameData Get()
    {
        var data = TheData.Get();
        return data == null ? s_plain : data.data;
    }
}
