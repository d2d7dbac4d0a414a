using System.Globalization;
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>Takes pictures of eight places on the island at several moments, as the player sees them but without the interface.</summary>
internal sealed class Views : Script
{
    /// <summary>One of the player's levels of quality.</summary>
    public string Level = "";

    /// <summary>Hours such as 18.7, and "rain", which falls at two in the afternoon.</summary>
    public string[] Moments = [];

    private const int Width = 1920, Height = 1080;

    // Pixels do not matter while the avatar is on the way, so the frames are few and long.
    private const float FrameSeconds = 0.1f;
    private const float SettlingSeconds = 2.5f, WeatherSeconds = 9;
    private const float RainyHour = 14;
    private const float BridgeHeight = 1.5f;

    // Where the avatar stands, and how often the camera is turned to the right by a quarter.
    private static readonly (string Name, float X, float Z, int Turns)[] s_places =
    [
        ("square", 62.5f, 44, 0), ("lane", 71, 33.5f, 0), ("farm", 38, 38, 0), ("river", 57.5f, 41, 0),
        ("falls", 54, 48.5f, 0), ("lighthouse", 102.5f, 67, 0), ("beach", 66, 18.5f, 1), ("forest", 90, 36.5f, 0),
    ];

    protected override void OnFirstFrame() => StartRoutine(Take);

    private async Task Take()
    {
        var levelBefore = Settings.GetText(SettingsController.QUALITY_LEVEL_PARAMETTER);
        SetLevel(Level);
        Directory.CreateDirectory($"artifacts/views/{Level}");
        App.FrameSeconds = FrameSeconds;
        using (var target = new RenderTarget(Width, Height, "Views"))
        {
            foreach (var moment in Moments)
            {
                await Begin(moment);
                foreach (var (name, x, z, turns) in s_places)
                {
                    await GoTo(new(x, 0, z), turns);
                    Cameras.Main!.Render(target, Cameras.Main.LayerMask & ~(1 << Layers.UI), asOnScreen: true);
                    File.WriteAllBytes($"artifacts/views/{Level}/{name} {moment}.jpg", PictureFile.ToJpeg(target.ReadPixels()));
                    for (var turn = 0; turn < turns; turn++) await Turn(toRight: false);
                }
            }
        }

        App.FrameSeconds = 0;
        SetLevel(levelBefore);
        Object.Destroy();
    }

    private static void SetLevel(string level)
    {
        Settings.Set(SettingsController.QUALITY_LEVEL_PARAMETTER, level);
        SettingsChangedEvent.Trigger();
    }

    private static async Task Begin(string moment)
    {
        var rains = moment == "rain";
        Find.First<Outdoors>()!.FixedHour = rains ? RainyHour : float.Parse(moment, CultureInfo.InvariantCulture);
        var sky = WeatherSystem.Get()!;
        var weather = sky.GetWeather(rains ? "rainy" : "sunny");
        if (weather == sky.current_weather) return;

        sky.ChangeWeather(weather);
        await Wait.Seconds(WeatherSeconds);
    }

    private static async Task GoTo(Vector3 place, int turns)
    {
        var player = PlayerCharacter.GetFirst()!;
        player.Position = Editor.Island.OnGround(place) + Vector3.UnitY * BridgeHeight;
        TheCamera.Get()!.MoveToTarget(player.Position);
        while (!Editor.MakeGrid.current!.IsReadyAt(place)) await Wait.NextFrame();
        for (var turn = 0; turn < turns; turn++) await Turn(toRight: true);
        player.FaceTorward(player.Position + TheCamera.Get()!.GetFacingFront());
        await Wait.Seconds(SettlingSeconds);
    }

    private static async Task Turn(bool toRight)
    {
        var camera = TheCamera.Get()!;
        camera.ChangeRotation(toRight);
        while (camera.isAnchorMoving) await Wait.NextFrame();
    }
}
