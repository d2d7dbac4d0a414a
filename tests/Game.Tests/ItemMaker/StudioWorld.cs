using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.ItemMaker;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.ItemMaker;

/// <summary>The item maker's real scenes, played with pointer and keys. File dialogs are answered by the test.</summary>
public sealed class StudioWorld : TestWorld
{
    /// <summary>What the next file dialog answers; null cancels.</summary>
    public string? ChosenFile { get; set; }

    public StudioWorld(string scene)
    {
        GameModels.OpenWorks();
        GameContent.OpenLanguages();
        Scenes.AddAll(typeof(ItemMakerScene).Assembly);
        FileDialogs.Fallback = request => request.Answer(ChosenFile);
        if (scene != "") Restart(scene);
    }

    public LiveryCreator Painter => Find.First<LiveryCreator>()!;
    public ModelEditManager Wardrobe => Find.First<ModelEditManager>()!;
    public Picture Painting => Painter.WorkingTexture.Picture!;

    public static string PathOf(string file) => Path.Combine(App.DataFolder, file);

    public static byte[] Png(Color color, int width = 8) => PictureFile.ToPng(new Picture(width, 4, color));

    /// <summary>Only the files are left of what came before.</summary>
    public void Restart(string scene)
    {
        foreach (var kept in Find.All<ModelManager>().Concat<Script>(Find.All<MaterialManager>())) kept.Object.DestroyNow();
        ModelCatalogue.Release();
        Scenes.Load(scene);
        Play(1);
    }

    /// <summary>By its text or name.</summary>
    public void Click(string name)
    {
        Find.All<Button>().Last(button => button.Text == name || button.Name == name).Click();
        Play(0.05f);
    }

    public bool Shows(string text) => Find.All<Label>().Exists(label => label.Text == text);

    public void Tap(Key key)
    {
        InputFeed.Press(key);
        Frame();
        InputFeed.Release(key);
        Frame();
    }

    /// <summary>With the left button, through pixels counted from the bottom left.</summary>
    public void Drag(params Vector2[] pixels)
    {
        InputFeed.MovePointer(pixels[0]);
        InputFeed.Press(Key.Mouse0);
        foreach (var pixel in pixels)
        {
            InputFeed.MovePointer(pixel);
            Frame();
            Frame();
        }

        InputFeed.Release(Key.Mouse0);
        Frame();
    }

    /// <summary>The pixel of a point so many metres to the right of and above the middle of the model.</summary>
    public static Vector2 OnModel(float right, float up)
    {
        var camera = Cameras.Main!;
        var pixel = camera.ToScreen(Studio.ShowSpot + camera.Transform.Right * right + Vector3.UnitY * up);
        return new Vector2(pixel.X, pixel.Y);
    }

    /// <summary>The colour of the working texture where the model shows at a pixel.</summary>
    public string ColorAt(Vector2 pixel)
    {
        Assert.True(Physics.Ray(Cameras.Main!.RayThrough(pixel), out var hit));
        return Painting.Sample(hit.TextureCoordinate!.Value.X, hit.TextureCoordinate.Value.Y).ToHex();
    }
}
