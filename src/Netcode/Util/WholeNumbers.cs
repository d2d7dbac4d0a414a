namespace Corvane.Netcode.Util;

/// <summary>A point on a flat grid.</summary>
public readonly record struct Vector2Int(int X, int Y);

/// <summary>A point on a grid in space.</summary>
public readonly record struct Vector3Int(int X, int Y, int Z);

/// <summary>A colour with one byte for each part.</summary>
public readonly record struct Color32(byte R, byte G, byte B, byte A = 255);
