namespace Quorrin.Engine.Interface;

/// <summary>A component that hears the keys while its widget, or one that lies in it, has the focus.</summary>
public interface IKeyListener
{
    /// <summary>False hands the key on to the widget around.</summary>
    bool OnKey(Key key);
}
