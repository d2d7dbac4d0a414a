using System.Text.Json;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine.Game;

/// <summary>Downloads the manifest of the event banners and their pictures, once for each language that the player chooses.</summary>
public class EventListSpritesManager : Script
{
    private const int MaxBanners = 12;
    private const int MaxBytes = 4 << 20;
    private const int LongestSide = 2048;
    private const double LimitSeconds = 20;

    private Routine? _download;

    /// <summary>
    /// "--banners ADDRESS" or QUORRIN_BANNERS; "off" for none. Without it the master server has them, in several languages.
    /// </summary>
    public string? manifestDownloadUri = App.GetArgument("--banners") ?? Environment.GetEnvironmentVariable("QUORRIN_BANNERS");

    /// <summary>As the manifest lists them, and as they have arrived.</summary>
    public List<Banner?> banners = [];
    public List<BannerData> bannerList = [];

    protected override void OnCreate()
    {
        Languages.Changed.Add(this, BeginDownload);
        BeginDownload();
    }

    /// <summary>Publishes all banners or none.</summary>
    public async Task DownloadEventImagesAsTextures()
    {
        var address = manifestDownloadUri
            ?? $"{await SingletonMasterClient.GetBaseURL()}{ClientPaths.Banners}images-manifest.json?language={Languages.Selected.code}";
        if (address == "off") return;

        var manifest = new Uri(address);
        banners = Json.Read<DownloadJSON>(await Download(manifest))?.banners ?? [];
        bannerList = [];
        foreach (var banner in banners.OfType<Banner>().Take(MaxBanners))
        {
            var file = await Download(new Uri(manifest, banner.downloadUri));
            var picture = await Task.Run(() => PictureFile.TryDecode(file, out var decoded, LongestSide) ? decoded : null)
                ?? throw new IOException($"{banner.downloadUri} is no picture of at most {LongestSide} pixels a side.");
            var page = banner.externalUrl is { Length: > 0 } link && Uri.TryCreate(manifest, link, out var found) ? found.AbsoluteUri : "";
            bannerList.Add(new BannerData(new Sprite(new Texture(picture)), page, banner.showOnPC, banner.showOnMobile));
        }

        BannersLoadingFinishedEvent.Trigger(bannerList);
    }

    private void BeginDownload()
    {
        _download?.Stop();
        _download = StartRoutine(async () =>
        {
            try
            {
                await DownloadEventImagesAsTextures();
            }
            catch (Exception error) when (error is IOException or JsonException or UriFormatException)
            {
                Log.Warning($"There are no event banners: {error.Message}");
            }
        });
    }

    private async Task<byte[]> Download(Uri address)
    {
        if (address.Scheme is not ("http" or "https")) throw new IOException($"{address} is no web address.");

        var reply = await new HttpRequest("GET", address.AbsoluteUri)
        {
            LimitSeconds = LimitSeconds,
            LimitBytes = MaxBytes,
        }.Send(UntilDestroyed);
        return reply.IsOk ? reply.Bytes : throw new IOException($"{address}: {reply.Error}");
    }

    /// <summary>The manifest; its last banner lies on top.</summary>
    public class DownloadJSON
    {
        public List<Banner?>? banners;
    }

    /// <summary>Its addresses may be relative to the manifest's.</summary>
    public class Banner
    {
        public string? downloadUri, externalUrl;
        public bool showOnPC, showOnMobile;
    }
}

/// <summary>A banner that has arrived.</summary>
public sealed record BannerData(Sprite bannerSprite, string externalUrl, bool showOnPC, bool showOnMobile);

/// <summary>All banners have arrived.</summary>
public readonly record struct BannersLoadingFinishedEvent(List<BannerData> BannerList)
{
    public static void Trigger(List<BannerData> bannerList) => EventBus.Raise(new BannersLoadingFinishedEvent(bannerList));
}
