using System.Globalization;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>How a tour goes from scene to scene without a pointer.</summary>
internal static class SceneQuestions
{
    /// <summary>The way to the island leads through the hub, which connects to the region servers.</summary>
    [Question("go")]
    private static bool Go(string scene)
    {
        if (scene != SceneNameConfig.METAVERSE_SCENE) SceneNav.Leave(scene);
        else if (Find.First<MenuCanvas>().IsAlive(out var hub)) hub.OnMetaverseButtonClick();
        else return false;
        return true;
    }

    /// <summary>The game rests at 60 pictures a second; a measurement wants to know how many it could draw.</summary>
    [Question("most_pictures")]
    private static int SetMostPictures(string aSecond) => App.FramesPerSecond = int.Parse(aSecond, CultureInfo.InvariantCulture);

    [Question("is_warm")]
    private static bool IsWarm() => IslandWarmUp.IsDone;

    [Question("arrived")]
    private static bool HasArrived(string scene) => Scenes.ActiveName == scene && !Find.All<LoadingCover>().Exists(cover => cover.IsShown);
}
