/*
 * Works out its fuel from the time passed instead of lowering a number each frame. SetFuel is
 * where an amount is stored, saved and given a new wait, and FuelLeft subtracts what has burnt
 * since. Switch then decides whether the fire is on, and Show carries that over to the models and
 * to the group of the Selectable.
 */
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

    /// <summary>It burns every night without any fuel of its own: somebody on the island lights it.</summary>
    public bool is_lit_at_night;

    private static readonly List<Firepit> s_firepitList = Statics.List<Firepit>();

    private Selectable _select = null!;
    private UniqueID _uniqueId = null!;
    private ClockWait _burning = null!;
    private bool _isOn;

    // What it held when the wait began.
    private float _fuel;

    public bool IsOn() => _isOn;

    public static List<Firepit> GetAll() => s_firepitList;
    public static Firepit? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(s_firepitList, pos, range);

    private string FuelKey => _uniqueId.GetSubUID("fire");
    /// <summary>
    /// With 10 at the start, 1 per hour and 4 hours passed, 6 is left. Falls below zero once the
    /// fuel has run out, until OnFrame notices.
    /// </summary>
    private float FuelLeft => _fuel - _burning.GetPassed() * fuel_per_hour;

    protected override void OnCreate()
    {
        s_firepitList.Add(this);
        _select = Get<Selectable>()!;
        _uniqueId = Get<UniqueID>()!;
        _burning = new(_uniqueId, "burning");
        if (Object.Has<Buildable>()) Get<Buildable>()!.onBuild.Add(OnBuild);
        Show();
    }

    protected override void OnFirstFrame()
    {
        var game = PlayerData.LoadLast();
        var construction = Get<Construction>();
        // A saved 0 counts as well, so a fire that burnt out stays out after loading. Ghosts and
        // spawned constructions get nothing here; OnBuild fuels what is built.
        if (game.HasCustomFloat(FuelKey)) Resume(game.GetCustomFloat(FuelKey));
        else if ((construction == null || !construction.was_spawned) && !Buildable.IsGhost(this)) SetFuel(start_fuel);
        Show();
    }

    protected override void OnFrame()
    {
        if (_fuel > 0 && FuelLeft <= 0) SetFuel(0);
        // Nightfall changes no fuel, so nothing else would call Switch then.
        if (is_lit_at_night) Switch();
    }

    protected override void OnDestroy() => s_firepitList.Remove(this);

    /// <summary>
    /// The clamp keeps an overdrawn remainder from eating into the new wood.
    /// </summary>
    public void AddFuel(float value) => SetFuel(MathF.Max(FuelLeft, 0) + value);

    public void OnBuild() => SetFuel(start_fuel);

    private void Resume(float fuel)
    {
        // Must be set before FuelLeft is read. The saved number is from the beginning of the wait,
        // so the time passed is taken off before SetFuel stores the rest.
        _fuel = fuel;
        if (fuel > 0) _burning.StartOnce();
        SetFuel(FuelLeft);
    }

    private void SetFuel(float value)
    {
        _fuel = MathF.Max(value, 0);
        PlayerData.LoadLast().SetCustomFloat(FuelKey, _fuel);
        // Amount and wait begin anew together; otherwise the hours already subtracted would be
        // subtracted again.
        if (_fuel > 0) _burning.Start();
        else _burning.Stop();
        Switch();
    }

    private void Switch()
    {
        var isOn = _fuel > 0 || is_lit_at_night && TheGame.Get().IsAlive(out var game) && game.IsNight();
        if (_isOn == isOn) return;

        _isOn = isOn;
        Show();
    }

    private void Show()
    {
        if (fire_fx != null) fire_fx.SetActive(_isOn);
        if (fuel_model != null) fuel_model.SetActive(_isOn);
        if (fire_group == null) return;

        if (_isOn) _select.AddGroup(fire_group);
        else _select.RemoveGroup(fire_group);
    }
}
