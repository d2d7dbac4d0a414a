using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The view of one inventory slot on the screen.</summary>
public class ItemSlot : Script;
