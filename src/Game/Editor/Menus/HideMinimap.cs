/*
 * Draws a scaled picture of the island with a square for each house and a frame for the visible
 * area. OnLateFrame works out that area and asks for a repaint when it changes; the ground and the
 * removal of structures ask for one too. OnPaint then puts everything through ToMap, which turns
 * cells into places on the widget. Clicks and hovering change only the size, while KeyWatcher on
 * the holder switches the map on and off.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine.Editor.Menus;

/// <summary>The map of the whole island with its houses, and a frame around what is in view. M hides it, and a click enlarges it.</summary>
public class HideMinimap : Widget, IPointerListener
{
    private const float Rim = 8, Corner = 26;

    // Its scales, and what the pointer adds to them.
    private const float Small = 0.875f, Large = 1.875f, Hovered = 0.02f;

    private static readonly Vector2 s_size = new(288, 250);

    /// <summary>It is enlarged.</summary>
    public bool mode;

    private MapEditor _editor = null!;
    private Sprite? _land;
    private Rect _view;
    private bool _isHovered;

    public HideMinimap() => IsTarget = true;

    protected override float Overhang => 8;

    private MakeGrid Island => _editor.Grid;

    /// <summary>In a holder of its own, so that others can hide it without the player's choice getting lost.</summary>
    public static HideMinimap AddTo(Widget screen, MapEditor editor)
    {
        var holder = screen.AddWidget<Widget>("Map holder").Fill();
        var map = holder.AddWidget<HideMinimap>("Map").Sized(s_size.X, s_size.Y);
        // OnCreate reaches the grid and the hub through this field, so it must be set before that
        // hook runs.
        map._editor = editor;
        // The watcher sits on the holder, which M leaves active, so the same key can bring the map
        // back.
        holder.Object.Add<KeyWatcher>().map = map.Object;
        return map;
    }

    protected override void OnCreate()
    {
        Island.ground.Drawn += Repaint;
        _editor.Hub.onStructureRemove.Add(this, _ => Repaint());
    }

    protected override void OnLateFrame()
    {
        if (Island.centerobject == null) return;

        // While building, the frame grows with the zoom: at zoom 20 the half size is 0.58 * 30 =
        // 17.4 by 0.43 * 30 = 12.9 cells. While walking it is a fixed 4 by 4 cells around the
        // centre.
        var half = InfoHolder.isMapEditorMode ? new Vector2(0.58f, 0.43f) * (Island.zoom + 10) : new Vector2(2);
        var middle = Island.centerobject.Position;
        var view = new Rect(
            MathF.Round(middle.X - half.X), MathF.Round(middle.Z - half.Y), MathF.Round(2 * half.X), MathF.Round(2 * half.Y));
        // The view is rounded to whole cells, so small movements compare equal and cost no
        // repaint. During loading it repaints on every frame.
        if (view != _view || Input.IsReleased(Key.Mouse0) || Island.Placed.IsLoading) Repaint();
        _view = view;
    }

    public bool Handles(PointerAct act) => act is PointerAct.Click or PointerAct.Enter or PointerAct.Exit;

    public void OnPointer(PointerEvent happened)
    {
        if (happened.Act == PointerAct.Click) mode = !mode;
        else _isHovered = happened.Act == PointerAct.Enter;
        // Starts from s_size and not from the current Size, so repeated events don't add up.
        // Enlarged and not hovered, the width is 288 * 1.875 / 0.875, about 617.
        Size = s_size * ((mode ? Large : Small) + (_isHovered ? Hovered : 0)) / Small;
    }

    protected override void OnPaint(Painter painter)
    {
        var whole = new Rect(0, 0, Size.X, Size.Y);
        painter.Raised(whole, Corner, Look.Card);
        if (!Island.IsBuilt) return;

        var area = whole.Grown(-Rim);
        var saved = painter.Canvas.Save();
        // The inner corner is 26 - 8 = 18, which keeps the curve parallel to the card's.
        painter.Clip(area, Corner - Rim);
        _land ??= new(Island.mapTex, new Rect(MapPicture.Left, MapPicture.Bottom, Island.rows, Island.columns));
        painter.Sprite(_land, area, Color.White, keepsShape: false);
        foreach (var house in _editor.OutsideCursor.cursors[State.Building].objects.SelectMany(houses => houses))
            painter.Fill(ToMap(new Rect(house.Position.X - 2, house.Position.Z - 2, 4, 4), area), 2, Palette.Health);
        painter.Frame(ToMap(_view, area), 6, 3, Color.White);
        painter.Canvas.RestoreToCount(saved);
    }

    private Rect ToMap(Rect cells, Rect area)
    {
        // Cells count upwards and the widget's y downwards, so the upper edge of the cells is
        // subtracted from the bottom of the area. With 100 columns and an area 234 high starting
        // at 8, cells from 23 to 27 begin at 8 + 234 - 27 * 2.34, about 179.
        var (x, y) = (area.Width / Island.rows, area.Height / Island.columns);
        return new(area.X + cells.X * x, area.Y + area.Height - (cells.Y + cells.Height) * y, cells.Width * x, cells.Height * y);
    }

    private sealed class KeyWatcher : Script
    {
        public SceneObject map = null!;

        protected override void OnFrame()
        {
            if (Input.IsPressed(Key.M) && !Focus.IsTyping && !Focus.IsInWindow) map.SetActive(!map.IsActive);
        }
    }
}
