namespace Quorrin.Engine.Interface;

/// <summary>The two kinds of money, golden on every surface.</summary>
public static class Coins
{
    /// <summary>Gold of the island.</summary>
    public static readonly Artwork Gold = new(34,
        "#D98F12 M1.5 17.8a15.5 15.5 0 1 0 31 0a15.5 15.5 0 1 0 -31 0Z",
        "#FFC63D M1.5 16.6a15.5 15.5 0 1 0 31 0a15.5 15.5 0 1 0 -31 0Z",
        "#B9750E M5.8 16.8a11.2 11.2 0 1 0 22.4 0a11.2 11.2 0 1 0 -22.4 0Z",
        "#D98F12 M5.8 17.8a11.2 11.2 0 1 0 22.4 0a11.2 11.2 0 1 0 -22.4 0Z",
        "#FFD45E/1 M17.0 9.4L19.3 14.4L24.8 15.1L20.7 18.8L21.8 24.2L17.0 21.5L12.2 24.2L13.3 18.8L9.2 15.1L14.7 14.4Z",
        "#FFD45E M17.0 9.4L19.3 14.4L24.8 15.1L20.7 18.8L21.8 24.2L17.0 21.5L12.2 24.2L13.3 18.8L9.2 15.1L14.7 14.4Z");

    /// <summary>Points won in the arcade and in battles.</summary>
    public static readonly Artwork Star = new(34,
        "#E8AE33/1.6 M17.0 2.5L21.2 12.2L31.7 13.2L23.8 20.2L26.1 30.5L17.0 25.2L7.9 30.5L10.2 20.2L2.3 13.2L12.8 12.2Z",
        "#FFD75E M21.2 12.2L31.7 13.2L17.0 18.0ZM23.8 20.2L26.1 30.5L17.0 18.0ZM17.0 25.2L7.9 30.5L17.0 18.0ZM10.2 20.2L2.3 13.2L17.0 "
        + "18.0ZM12.8 12.2L17.0 2.5L17.0 18.0Z",
        "#F2BA3B M17.0 2.5L21.2 12.2L17.0 18.0ZM31.7 13.2L23.8 20.2L17.0 18.0ZM26.1 30.5L17.0 25.2L17.0 18.0ZM7.9 30.5L10.2 20.2L17.0 "
        + "18.0ZM2.3 13.2L12.8 12.2L17.0 18.0Z");
}
