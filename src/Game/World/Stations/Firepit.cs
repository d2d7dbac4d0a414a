using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Burns its fuel, and counts as a fire for as long as there is some.</summary>
public class Firepit : Script
{
    /// <summary>Its <see cref="Selectable"/> is in this group while it burns.</summary>
    public GroupData? fire_group;

    public SceneObject? fire_fx;
    public SceneObject? fuel_model;
    public float start_fuel = 10f;

    /// <summary>What a full fire holds. Nobody is kept from adding more.</summary>
    public float max_fuel = 50f;

    public float fuel_per_hour = 1f;
    public float wood_add_fuel = 2f;

    private static readonly List<Firepit> firepit_list = Statics.List<Firepit>();

    private Selectable select = null!;
    private UniqueID unique_id = null!;
    private bool is_on;
    private float fuel;

    public bool IsOn() => is_on;

    public static List<Firepit> GetAll() => firepit_list;
    public static Firepit? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(firepit_list, pos, range);

    private string FuelKey => unique_id.GetSubUID("fire");

    protected override void OnCreate()
    {
        firepit_list.Add(this);
        select = Get<Selectable>()!;
        unique_id = Get<UniqueID>()!;
        if (Object.Has<Buildable>()) Get<Buildable>()!.onBuild.Add(OnBuild);
        Show();
    }

    protected override void OnFirstFrame()
    {
        var game = PlayerData.LoadLast();
        var construction = Get<Construction>();
        if (game.HasCustomFloat(FuelKey)) SetFuel(game.GetCustomFloat(FuelKey));
        else if ((construction == null || !construction.was_spawned) && !Buildable.IsGhost(this)) SetFuel(start_fuel);
        Show();
    }

    protected override void OnFrame()
    {
        if (is_on) SetFuel(fuel - TheGame.HoursThisFrame() * fuel_per_hour);
    }

    protected override void OnDestroy() => firepit_list.Remove(this);

    public void AddFuel(float value) => SetFuel(fuel + value);

    public void OnBuild() => SetFuel(start_fuel);

    private void SetFuel(float value)
    {
        fuel = MathF.Max(value, 0);
        PlayerData.LoadLast().SetCustomFloat(FuelKey, fuel);
        if (is_on == fuel > 0) return;

        is_on = fuel > 0;
        Show();
    }

    private void Show()
    {
        if (fire_fx != null) fire_fx.SetActive(is_on);
        if (fuel_model != null) fuel_model.SetActive(is_on);
        if (fire_group == null) return;

        if (is_on) select.AddGroup(fire_group);
        else select.RemoveGroup(fire_group);
    }
}
