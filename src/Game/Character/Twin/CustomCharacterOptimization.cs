using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Goes by the main camera, for scenes without the island's follow camera.</summary>
public class CustomCharacterOptimization : CharacterOptimization
{
    protected override Camera? FindCamera() => Cameras.Main;
}
