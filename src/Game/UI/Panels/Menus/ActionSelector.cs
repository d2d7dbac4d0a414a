using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The menu of actions that opens on things in the world.</summary>
public class ActionSelector : Script;
