using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The interface over the world of a game scene.</summary>
public class TheUI : Script;
