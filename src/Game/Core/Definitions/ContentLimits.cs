namespace KorvelEngine;

/// <summary>The smallest number that content may give this field. Without it, that is 0.</summary>
[AttributeUsage(AttributeTargets.Field)]
public class AtLeastAttribute(double least) : Attribute
{
    public double Least { get; } = least;
}

/// <summary>Content may give this field a negative number.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SignedAttribute() : AtLeastAttribute(double.NegativeInfinity);

/// <summary>What content gives this field must be the name of a template, or empty.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class TemplateNameAttribute : Attribute;
