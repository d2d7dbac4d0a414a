using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A thing of the world that has hit points.</summary>
public class Destructible : Script
{
    public int hp = 100, max_hp = 100;

    public bool IsDead() => hp <= 0;
}
