/*
 * Checks how plants, weather and light follow the device's clock. The tests set or advance
 * world.Clock.Now and then play a few frames, since the world reacts while it runs. One closes the
 * game and returns later, one samples the weather of 300 days and enters as a new player, and one
 * follows the light through a day until rain sets in.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Drawing;
using Quorrin.Game.Tests.Core;

namespace Quorrin.Game.Tests.Farming;

public class SkyTests
{
    /// <summary>
    /// A carrot needs three minutes, so two are too few, and eight days still give one stage
    /// because the water lasts for one. An apple tree goes by the date: 22 hours within a day do
    /// nothing, two hours over midnight give a stage.
    /// </summary>
    [Theory]
    [InlineData("carrot_plant", "2030-06-01 23:59", "2030-06-02 00:01", 0)]
    [InlineData("carrot_plant", "2030-06-01 23:59", "2030-06-02 00:02", 1)]
    [InlineData("carrot_plant", "2030-06-01 18:00", "2030-06-09 08:00", 1)]
    [InlineData("apple_plant", "2030-06-01 01:00", "2030-06-01 23:00", 0)]
    [InlineData("apple_plant", "2030-06-01 23:00", "2030-06-02 01:00", 1)]
    public void A_watered_plant_grows_one_stage_while_the_game_is_closed(string plant, DateTime left, DateTime back, int stage)
    {
        using var first = new GameWorld();
        GameTemplates.Register();
        first.Clock.Now = left;
        first.Enter().Play(0.1f);
        Plant.Create(PlantData.Get(plant)!, Vector3.Zero, 0).Water();
        first.Manager.Save();

        // Forces the next Enter to start from the saved game, so the growth must be worked out
        // from the stored times.
        PlayerData.Unload();
        first.Clock.Now = back;
        first.Enter().Play(2);
        Assert.Equal(stage, Assert.Single(Plant.GetAll()).growth_stage);
    }

    [Fact]
    public void The_weather_keeps_to_its_weights_and_is_the_same_for_a_newcomer()
    {
        using var world = new GameWorld();
        GameModels.OpenWorks();
        GameTemplates.Register();
        world.Enter(extras: () => WeatherSystem.Add("island"));

        var days = new List<(DateTime Date, string Weather)>();
        for (var day = 0; day < 300; day++)
        {
            world.Clock.Now += TimeSpan.FromDays(1);
            // 1.2 seconds a day let the weather change before it is noted.
            for (var frame = 0; frame < 12; frame++)
                world.Frame(0.1f);
            days.Add((world.Clock.Now.Date, WeatherSystem.Get()!.current_weather!.id));
        }

        // Of 300 days, 10 to 20 percent may be rainy and about 52 to 68 percent sunny. The ranges
        // leave room for chance.
        Assert.InRange(days.Count(day => day.Weather == "rainy"), 30, 60);
        Assert.InRange(days.Count(day => day.Weather == "sunny"), 155, 205);

        // A new game has no history of weather, so rain on this date must follow from the date
        // itself.
        PlayerData.NewGame();
        world.Clock.Now = days.Find(day => day.Weather == "rainy").Date.AddHours(2);
        world.Enter(extras: () => WeatherSystem.Add("island")).Play(0.1f);
        Assert.True(world.Manager.IsWeather(WeatherEffect.Rain));
    }

    [Fact]
    public void The_managed_light_is_that_of_the_hour_until_rain_dims_it()
    {
        using var world = new GameWorld();
        GameModels.OpenWorks();
        GameTemplates.Register();

        // The sun of the scene before must be gone, or it would keep the light.
        world.Enter(extras: () => Outdoors.Add());
        world.Enter(extras: () => Outdoors.Add().AddLightManager());
        var air = Scenery.Main.Air;

        // 1440 / 7 gives 205 steps, or 1435 minutes, nearly a full day. After each step a single
        // short frame has to bring the light close to that of the hour.
        for (var step = 0; step < 24 * 60 / 7; step++)
        {
            world.Clock.Now += TimeSpan.FromMinutes(7);
            world.Frame(0.05f);
            var hour = DayCycle.At((float)Time.Local.TimeOfDay.TotalHours);
            Assert.True(Vector3.Distance(hour.Sun, air.SunLight) < 0.08f, $"The sun differs at {Time.Local:t}.");
            Assert.True(Vector3.Distance(hour.Sky, air.Light.Sky) + Vector3.Distance(hour.Horizon, air.Light.Horizon) < 0.02f);
        }

        var sky = WeatherSystem.Add("island");
        world.Play(0.1f);
        sky.ChangeWeather(sky.GetWeather("rainy"));
        // Gives the light time to fade to that of the rain.
        world.Play(4);
        Assert.True(air.SunLight.Length() < Daylight.Day.Sun.Length() / 2);
    }
}
