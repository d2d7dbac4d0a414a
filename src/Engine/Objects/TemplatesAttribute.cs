namespace Quorrin.Engine;

/// <summary>
/// Marks a static class whose templates can be asked for by name. It makes them in its static fields, or in its static constructor when
/// they come from content; see <see cref="Template.AddAll"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class TemplatesAttribute : Attribute;
