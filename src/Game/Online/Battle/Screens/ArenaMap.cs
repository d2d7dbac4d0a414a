/*
 * Paints from back to front, so that later layers cover earlier ones: lawn, ground cells, zone,
 * then the player's marker. ToMap and UnitsInMetre give all of them one scale, which follows the
 * widget's width. Clicks leave through Clicked in widget units, not in metres.
 */
using System.Numerics;
using Combat;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>A drawing of the arena with north up: its paths and terraces, the ring, and the local player.</summary>
public class ArenaMap : Widget, IPointerListener
{
    private static readonly Color s_lawn = Color.Parse("#9ACB6A");
    private static readonly Color s_terrace = Color.Parse("#5E9A58");
    private static readonly Color s_path = Color.Parse("#EED6A6");

    /// <summary>With the point from its middle, y up.</summary>
    public Signal<Vector2> Clicked { get; } = new();

    /// <summary>
    /// The extra 2 leaves a margin of one metre on each side: a radius of 49 on a width of 500
    /// gives 5 units.
    /// </summary>
    private float UnitsInMetre => Width / (2 * BattleArena.Radius + 2);

    public ArenaMap() => IsTarget = true;

    public bool Handles(PointerAct act) => act == PointerAct.Click;

    public void OnPointer(PointerEvent happened) => Clicked.Raise(ToLocalPoint(happened.Position) - Area.Center);

    protected override void OnPaint(Painter painter)
    {
        painter.Clip(new Rect(0, 0, Width, Height), Width / 2);
        painter.Disc(Size / 2, Width / 2, s_lawn);
        if (Find.First<BattleArena>().IsAlive(out var arena)) PaintGround(painter, arena);
        if (Find.First<RestrictedArea>().IsAlive(out var zone)) PaintZone(painter, ToMap(zone.Position), zone.RingRadius * UnitsInMetre);
        if (!Fighter.All.FirstOrDefault(fighter => fighter.Input != null).IsAlive(out var player)) return;

        painter.Disc(ToMap(player.Position), 13, Palette.Outline);
        painter.Disc(ToMap(player.Position), 9, Palette.Sun);
    }

    /// <summary>
    /// Z is negated because the painter's y grows downwards: at 5 units a metre, X 10 and Z 20 land
    /// 50 right of the middle and 100 above it.
    /// </summary>
    private Vector2 ToMap(Vector3 place) => Size / 2 + new Vector2(place.X, -place.Z) * UnitsInMetre;

    private void PaintGround(Painter painter, BattleArena arena)
    {
        const int reach = (int)BattleArena.Radius;
        for (var x = -reach; x <= reach; x++)
        {
            for (var z = -reach; z <= reach; z++)
            {
                var place = new Vector3(x, 0, z);
                var cell = arena.GroundAt(place);
                // Flat grass is skipped, as the lawn already shows it. Cells lie 1 metre apart, so
                // a disc of 0.75 reaches past half their diagonal, about 0.71, and leaves no gaps.
                if (place.Length() < reach && cell is not { Cover: Editor.GroundCover.Grass, Height: 0 })
                    painter.Disc(ToMap(place), 0.75f * UnitsInMetre, cell.Height > 0 ? s_terrace : s_path);
            }
        }
    }

    private void PaintZone(Painter painter, Vector2 center, float radius)
    {
        // A stroke as thick as the map, with its inner edge on the ring, shades all outside it:
        // radius 100 and width 500 cover 100 to 600. The round clip in OnPaint cuts off the rest.
        painter.Circle(center, radius + Width / 2, Width, Accent.Play.Base.WithAlpha(0.4f));
        painter.Circle(center, radius, 5, ZoneLook.RingColor);
    }
}
