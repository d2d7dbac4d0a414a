using System.Numerics;
using Quorrin.Engine;

namespace Pellwick;

/// <summary>Settings for a ring that scenes may carry. Nothing reads them; the ring that acts is the restricted area.</summary>
public class BattleRoyaleRing : Component
{
    public float minX;
    public float maxX;
    public float minZ;
    public float maxZ;
    public float startScale;
    public float scaleSpeed;
    public float minScale;
    public Transform[] spawnPoints = [];
    public float baseRadius = 0.13f;
    public Vector3 randomCenter;
    public float scale;
    public bool startScaling;

    public Transform T => Transform;
}
