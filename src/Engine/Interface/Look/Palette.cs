using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>The colours of the interface by their job. A screen names these and never a number of its own.</summary>
public static class Palette
{
    /// <summary>Cards, buttons, filled slots, fields, speech bubbles.</summary>
    public static readonly Color Milk = Color.Parse("#FFFDF8");

    /// <summary>The body of windows.</summary>
    public static readonly Color Shell = Color.Parse("#F8F2E7");

    /// <summary>Empty slots, tab bars, dividers in cards, buttons that are off.</summary>
    public static readonly Color Oat = Color.Parse("#ECE3D4");

    /// <summary>Lips under milk and shell, borders, dividers on shell.</summary>
    public static readonly Color Rim = Color.Parse("#D6C8B1");

    /// <summary>Lips of key caps and slider knobs, scroll thumbs.</summary>
    public static readonly Color DarkRim = Color.Parse("#B9A88C");

    public static readonly Color Ink = Color.Parse("#27304F");
    public static readonly Color SecondInk = Color.Parse("#555F7E");
    public static readonly Color Hint = Color.Parse("#6C7187");

    /// <summary>Text on buttons that are off.</summary>
    public static readonly Color OffInk = Color.Parse("#665E50");

    /// <summary>Icons in empty slots.</summary>
    public static readonly Color SlotInk = Color.Parse("#7C6E56");

    /// <summary>Everything laid over the world.</summary>
    public static readonly Color Glass = Color.Parse("#222A48").WithAlpha(0.84f);
    public static readonly Color NameGlass = Glass.WithAlpha(0.72f);
    public static readonly Color OnGlass = Color.White;
    public static readonly Color SecondOnGlass = Color.Parse("#D5DAEC");

    /// <summary>Around numbers on bars and names over fighters.</summary>
    public static readonly Color Outline = Color.Parse("#222A48");

    /// <summary>The one primary button of a screen, today, the own level.</summary>
    public static readonly Color Sun = Color.Parse("#FFC63D");
    public static readonly Color SunLip = Color.Parse("#D98F12");
    public static readonly Color SunEdge = Color.Parse("#FFE08F");

    /// <summary>The ring of keyboard and gamepad, text fields in use, the caret.</summary>
    public static readonly Color Focus = Color.Parse("#1F66F2");

    public static readonly Color Good = Color.Parse("#1E6E43");
    public static readonly Color GoodLip = Color.Parse("#155433");
    public static readonly Color Warn = Color.Parse("#96590A");
    public static readonly Color Bad = Color.Parse("#C2322B");
    public static readonly Color BadLip = Color.Parse("#8A1F1A");
    public static readonly Color BadTint = Color.Parse("#FFE3DC");
    public static readonly Color BadField = Color.Parse("#FFF3F0");

    public static readonly Color Health = Color.Parse("#F0544C");
    public static readonly Color Energy = Color.Parse("#FFB92E");
    public static readonly Color Hunger = Color.Parse("#F78B45");
    public static readonly Color Thirst = Color.Parse("#45A8EE");
    public static readonly Color Happiness = Color.Parse("#7FD08A");
    public static readonly Color Shield = Color.Parse("#5FC3F2");
    public static readonly Color Experience = Color.Parse("#9C7BF0");
    public static readonly Color OwnFighter = Color.Parse("#46C07A");

    public static readonly Color SlotYellow = Color.Parse("#FFE9A8");
    public static readonly Color SlotRed = Color.Parse("#FFCFC4");

    public static readonly Color DurabilityHigh = Color.Parse("#3E9E62");
    public static readonly Color DurabilityMiddle = Color.Parse("#E59A12");
    public static readonly Color DurabilityLow = Color.Parse("#D63C32");

    public static readonly Color SwitchOff = Color.Parse("#BDB09A");
    public static readonly Color Track = Color.Parse("#D9CDB9");

    /// <summary>Between the world and a window that stops play.</summary>
    public static readonly Color Veil = Color.Parse("#1C2442").WithAlpha(0.46f);
    public static readonly Color ThinVeil = Veil.WithAlpha(0.22f);

    public static readonly Color Shadow = Color.Parse("#161C3A");
    public static readonly Color Sea = Color.Parse("#8CC2DE");
    public static readonly Color PortraitSky = Color.Parse("#8FD3E8");
    public static readonly Color ServerLine = Color.Parse("#FFDF93");

    private static readonly Color[] s_chatNames =
        [.. ((string[])["#8FE0C4", "#FFC09B", "#D6C6FF", "#A6DCFF", "#FFBFD0", "#C9E59A"]).Select(Color.Parse)];

    /// <summary>The colour of a name in the chat; a name keeps its colour on every machine.</summary>
    public static Color OfName(string name)
    {
        var hash = 17u;
        foreach (var letter in name) hash = hash * 31 + letter;
        return s_chatNames[hash % s_chatNames.Length];
    }
}
