/*
 * Keeps the line icons of a few tools as shared fields, made once and read by the tool lists of
 * EditorScreen.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>The icons that only the editor's tools have.</summary>
internal static class EditorIcons
{
    /// <summary>
    /// Table and Cup stand in both tool lists, so a change to them shows outside and in rooms.
    /// </summary>
    public static readonly Icon Table = new("S M3.6 8H20.4M6.6 8.2V18.4M17.4 8.2V18.4M6.8 12H17.2");
    public static readonly Icon Cup = new("S M5 8H16V14a4.6 4.6 0 0 1-4.6 4.6H9.6A4.6 4.6 0 0 1 5 14ZM16.2 10H17.8a2.4 2.4 0 0 1 0 4.8H16");
    public static readonly Icon Wall = new("S M4.4 5.4H19.6V18.6H4.4ZM4.4 12H19.6M10 5.6V11.8M14.4 12.2V18.4");
    public static readonly Icon Bed = new("S M4 6V18.6M4 15.4H20V18.6M20 15.2V13a2.6 2.6 0 0 0-2.6-2.6H11V15.2M7.4 11.6V11.7");
    public static readonly Icon Rug = new("S M3.4 12a8.6 6.2 0 1 0 17.2 0a8.6 6.2 0 1 0 -17.2 0ZM8.8 12a3.2 1.8 0 1 0 6.4 0a3.2 1.8 0 1 0 -6.4 0Z");
}
