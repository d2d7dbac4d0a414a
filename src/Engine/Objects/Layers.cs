namespace Quorrin.Engine;

/// <summary>The layers of scene objects. Queries take masks: <c>1 &lt;&lt; layer</c>, or -1 for all.</summary>
public static class Layers
{
    public const int Default = 0;
    public const int Water = 4;
    public const int UI = 5;
    public const int Painting = 6;
    public const int PaintingCursor = 7;
    public const int Player = 8;
    public const int Floor = 9;
    public const int Creature = 10;
    public const int Item = 11;
    public const int CullingRing = 12;
    public const int Folk = 13;
    public const int WaterObstacle = 14;
    public const int Cells = 15;
    public const int Structure = 16;
    public const int Wall = 17;
    public const int PathPieces = 18;
    public const int Paths = 19;
    public const int Fighter = 20;
    public const int Projectile = 21;
    public const int Loot = 22;
    public const int SafeZone = 23;

    public const int AllMask = -1;

    /// <summary>What one stands on where a scene is made of terrain cells.</summary>
    public const int Ground = 1 << Floor | 1 << Cells | 1 << Structure | 1 << PathPieces | 1 << Paths;

    public static bool Contains(int mask, int layer) => (mask & 1 << layer) != 0;
}
