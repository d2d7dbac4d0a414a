using Quorrin.Engine.Interface;

namespace KorvelEngine.MatchmakingSystem.UI;

/// <summary>The shield on a disc that stands for the battle in its windows.</summary>
internal static class RoomPicture
{
    public static Panel AddTo(Widget parent, float size)
    {
        var disc = parent.AddWidget<Panel>("Picture").Sized(size, size);
        disc.Look = new Look(Accent.Battle.Tint, default, 0);
        disc.Corner = size / 2;
        disc.AddWidget<Image>().Fill(size * 0.14f).Sprite = ItemIcons.Get("star_shield");
        return disc;
    }
}
