using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>The painter: the chosen model over the plinth, and everything to paint it with.</summary>
[Scene(SceneNameConfig.ITEM_MAKER)]
public class ItemMakerScene : Scene
{
    protected override void Build()
    {
        // It comes along from the model choice, unless the game was started here.
        var models = Find.First<ModelManager>();
        if (models == null) models = Add<ModelManager>("Model manager");

        var (camera, showSpot) = Turntable.Add();
        var painter = PainterCanvas.Add(camera, showSpot);
        var room = Studio.AddRoom();

        var backdrops = Add<SwitchBackground>("Backdrops");
        backdrops.background = [room, Studio.AddGarden(), Studio.AddPlainBackdrop()];

        var restart = Add<SwitchVehicle>("Vehicles");
        restart.liveryCreator = painter;
        restart.vehicles = [.. ((string[])["moped", "pedal_car", "scooter"])
            .Select(model => Studio.Put(room, model, 34, 4.3f, turn: 50, size: 1.3f))];

        PainterScreen.Add(painter, models, AddFlatView(camera), backdrops, restart);
    }

    private static Perspective AddFlatView(Camera camera)
    {
        camera.Object.Add<MatrixBlender>();
        return camera.Object.Add<Perspective>(view =>
        {
            view.fov = Turntable.FieldOfView;
            view.far = camera.Far;

            // The model keeps its size.
            view.orthographicSize = Turntable.Distance * MathF.Tan(Turntable.FieldOfView / 2 * Angles.ToRadians);
        });
    }
}
