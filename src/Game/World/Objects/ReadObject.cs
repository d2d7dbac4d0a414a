using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>What is written on a sign or a board.</summary>
public class ReadObject : Script
{
    public string title = "";
    public string text = "";
}
