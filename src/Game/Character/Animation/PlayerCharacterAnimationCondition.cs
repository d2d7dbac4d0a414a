using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Lets a movement hold the avatar on the spot for as long as it plays.</summary>
public class PlayerCharacterAnimationCondition : Script
{
    public bool controlLocked;
}
