namespace Quorrin.Engine;

/// <summary>
/// Marks a method of a static class as the answer to a question of the <see cref="Witness"/>. It runs on the main thread, and may take one
/// text: what stands behind the question's first word.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class QuestionAttribute(string word) : Attribute
{
    public string Word { get; } = word;
}
