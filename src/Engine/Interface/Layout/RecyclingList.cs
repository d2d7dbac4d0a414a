using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>A list of any length that has widgets only for the rows one can see.</summary>
public class RecyclingList : ScrollView
{
    private readonly Dictionary<int, Widget> _cells = [];
    private readonly List<int> _left = [];
    private float[] _tops = [0];

    /// <summary>Gives the widget for an item when it comes into view.</summary>
    public Func<int, Widget>? SupplyCell { get; set; }

    /// <summary>Takes a widget back when its item has left the view.</summary>
    public Action<Widget>? ReturnCell { get; set; }

    /// <summary>The height of each item; without it all are as high as <see cref="CellHeight"/>.</summary>
    public Func<int, float>? HeightOf { get; set; }

    public float CellHeight { get; set; } = 60;

    /// <summary>How many items there are. <see cref="Rebuild"/> makes it count.</summary>
    public int Count { get; set; }

    public RecyclingList() => BarRoom = 26;

    /// <summary>Rows of one kind: a few are made and filled again and again.</summary>
    public void Show<T>(int count, Func<Widget, T> make, Action<T, int> fill) where T : Widget
    {
        ReturnAll();
        var spare = new Stack<T>();
        SupplyCell = index =>
        {
            var cell = spare.TryPop(out var used) ? used : make(Content);
            cell.Object.SetActive(true);
            fill(cell, index);
            return cell;
        };
        ReturnCell = cell =>
        {
            cell.Object.SetActive(false);
            spare.Push((T)cell);
        };
        Count = count;
        Rebuild();
    }

    /// <summary>Starts anew from the first item.</summary>
    public void Rebuild()
    {
        _tops = new float[Count + 1];
        for (var i = 0; i < Count; i++) _tops[i + 1] = _tops[i] + (HeightOf?.Invoke(i) ?? CellHeight);
        ReturnAll();
        Offset = 0;
        Rearrange();
    }

    /// <summary>Asks for the visible cells once more and leaves everything where it is.</summary>
    public void Redraw()
    {
        ReturnAll();
        Rearrange();
    }

    /// <summary>Shows an item at the top, at once.</summary>
    public void ScrollTo(int index)
    {
        LayOutNow();
        Offset = _tops[Math.Clamp(index, 0, _tops.Length - 1)];
    }

    private protected override float ContentLength => _tops[^1];

    protected override Vector2 OnMeasure(float room) => new(room, ContentLength);

    protected override void OnArrange()
    {
        FillView();
        base.OnArrange();
    }

    private protected override Widget MakeContent()
    {
        var cells = this.AddWidget<Cells>("Content");
        cells.Owner = this;
        return cells;
    }

    private void FillView()
    {
        var first = Math.Max(0, IndexAt(ShownOffset));
        var last = Math.Min(_tops.Length - 2, IndexAt(ShownOffset + Size.Y));
        _left.Clear();
        foreach (var index in _cells.Keys)
            if (index < first || index > last) _left.Add(index);
        foreach (var index in _left) Return(index);

        for (var i = first; i <= last; i++)
            if (!_cells.ContainsKey(i)) AddCell(i);
    }

    private int IndexAt(float offset)
    {
        var found = Array.BinarySearch(_tops, offset);
        return found >= 0 ? found : ~found - 1;
    }

    private void AddCell(int index)
    {
        if (SupplyCell == null) return;

        var cell = SupplyCell(index);
        if (cell.Object.Parent != Content.Object) cell.Object.SetParent(Content.Object, keepWorldPose: false);
        _cells.Add(index, cell);
    }

    private void Return(int index)
    {
        var cell = _cells[index];
        _cells.Remove(index);
        if (ReturnCell != null) ReturnCell(cell);
        else cell.Object.Destroy();
    }

    private void ReturnAll()
    {
        _left.Clear();
        _left.AddRange(_cells.Keys);
        foreach (var index in _left) Return(index);
    }

    private sealed class Cells : Widget
    {
        public RecyclingList? Owner;

        private protected override bool ArrangesChildren => true;

        protected override void OnArrange()
        {
            if (Owner == null) return;

            var tops = Owner._tops;
            foreach (var (index, cell) in Owner._cells) cell.PlaceBy(this, new Rect(0, tops[index], Size.X, tops[index + 1] - tops[index]));
        }
    }
}
