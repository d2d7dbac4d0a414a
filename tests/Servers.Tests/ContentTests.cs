/*
 * Runs a content host over a throwaway folder on loopback and asks it for one path per case
 * through a real HTTP client. A case with a text expects 200 and that body, then asks again from
 * byte 3 on; a case with null expects 404. The cases share no folder, since each builds its own
 * and deletes it at the end.
 */
using System.Net;
using System.Net.Http.Headers;
using Quorrin.Servers.Content;

namespace Quorrin.Servers.Tests;

public class ContentTests
{
    /// <summary>
    /// An encoded slash, %2f, survives the client, which would fold away a plain /../ before
    /// sending; so it is the host that has to refuse.
    /// </summary>
    [Theory]
    [InlineData("/bundles/AssetBundles", "manifest")]
    [InlineData("/bundles/Main+Scenes", "scenes")]
    [InlineData("/bundles", null)]
    [InlineData("/bundles/missing", null)]
    [InlineData("/.secret", null)]
    [InlineData("/..%2fsecret.txt", null)]
    [InlineData("/bundles/..%2f..%2fsecret.txt", null)]
    [InlineData("/%2fetc%2fhostname", null)]
    public async Task Only_the_files_of_the_folder_are_handed_out(string path, string? text)
    {
        var outside = Directory.CreateTempSubdirectory("quorrin-test-").FullName;
        var folder = Directory.CreateDirectory(Path.Combine(outside, "files", "bundles")).Parent!.FullName;
        File.WriteAllText(Path.Combine(folder, "bundles", "AssetBundles"), "manifest");
        File.WriteAllText(Path.Combine(folder, "bundles", "Main Scenes"), "scenes");
        File.WriteAllText(Path.Combine(folder, ".secret"), "secret");
        File.WriteAllText(Path.Combine(outside, "secret.txt"), "secret");

        await using var host = ContentHost.Create(folder, IPAddress.Loopback, port: 0);
        await host.StartAsync();
        using var http = new HttpClient();
        using var reply = await http.GetAsync(host.Urls.First() + path);
        Assert.Equal(text == null ? HttpStatusCode.NotFound : HttpStatusCode.OK, reply.StatusCode);
        if (text != null) Assert.Equal(text, await reply.Content.ReadAsStringAsync());

        if (text != null)
        {
            // A download that broke off goes on where it stopped.
            http.DefaultRequestHeaders.Range = new RangeHeaderValue(3, null);
            // For "manifest" the rest is "ifest"; the texts are ASCII, so bytes and characters
            // count alike.
            Assert.Equal(text[3..], await http.GetStringAsync(host.Urls.First() + path));
        }

        Directory.Delete(outside, recursive: true);
    }
}
