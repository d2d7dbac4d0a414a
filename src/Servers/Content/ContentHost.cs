using System.Net;
using Microsoft.AspNetCore.StaticFiles;
using Microsoft.Extensions.FileProviders;

namespace Quorrin.Servers.Content;

/// <summary>Hands out the files of one folder: content bundles with their manifest, and the pictures of event banners.</summary>
internal static class ContentHost
{
    public const int UsualPort = 5211;

    public static async Task RunAsync(StartOptions options)
    {
        var folder = options.Folder("files", Path.Combine(AppContext.BaseDirectory, "bundles"));
        var address = options.Address("address", IPAddress.Loopback);
        var port = options.Number("port", UsualPort);
        var games = new Games(options.Number("parent", 0));
        options.RefuseOthers();

        await using var web = Create(folder, address, port);
        await WebServer.StartAsync(web);
        await WebServer.ServeAsync(web, "content", games);
    }

    /// <summary>Nothing outside the folder can be asked for, nor hidden files, nor the list of a folder.</summary>
    public static WebApplication Create(string folder, IPAddress address, int port)
    {
        if (!Directory.Exists(folder)) throw new StartRefusedException($"There is no folder {folder}. Name another one with --files.");

        var web = WebServer.Create(address, port);
        web.Use(ReadPlusAsBlank);
        web.UseStaticFiles(new StaticFileOptions
        {
            FileProvider = new PhysicalFileProvider(folder),
            ContentTypeProvider = new FileExtensionContentTypeProvider(),
            ServeUnknownFileTypes = true,
        });
        return web;
    }

    // The game asks for "Main Scenes" as "Main+Scenes".
    private static Task ReadPlusAsBlank(HttpContext http, RequestDelegate next)
    {
        http.Request.Path = http.Request.Path.Value!.Replace('+', ' ');
        return next(http);
    }
}
