/*
 * Runs a small web server that hands out the files of one folder and, at /serverlist, the JSON
 * text that a callback supplies. StartAsync sets it up and starts it before it creates the object,
 * and the owner disposes that object to end the serving.
 */
using System.Net;
using System.Net.Sockets;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.FileProviders;
using Microsoft.Extensions.Logging;

namespace Mirad.Sample;

/// <summary>Serves the files of an update, with range requests, and the server list.</summary>
public sealed class ContentServer : IAsyncDisposable
{
    private readonly WebApplication _web;

    /// <summary>
    /// Needs a started server: only then does Urls hold the port that was really bound, which
    /// matters if the settings ask for port 0.
    /// </summary>
    private ContentServer(WebApplication web, string host) =>
        (_web, Address) = (web, new UriBuilder("http", host, new Uri(web.Urls.First()).Port).Uri.GetLeftPart(UriPartial.Authority));

    /// <summary>For players, such as http://192.168.1.5:8080.</summary>
    public string Address { get; }

    public static async Task<ContentServer> StartAsync(string folder, ServerSettings settings, Func<string> serverList)
    {
        // Watching for changed settings fails where editors have used up what the user may watch.
        var builder = WebApplication.CreateSlimBuilder(["--hostBuilder:reloadConfigOnChange=false"]);
        builder.Logging.ClearProviders();
        builder.WebHost.UseUrls($"http://{new IPEndPoint(settings.Address, settings.ContentPort)}");
        var web = builder.Build();
        // The callback runs on each request, so the list can change while the server runs.
        web.MapGet("/serverlist", () => Results.Text(serverList(), "application/json"));
        // Without ServeUnknownFileTypes, files whose extension has no known content type would be
        // answered with 404.
        web.UseStaticFiles(new StaticFileOptions { FileProvider = new PhysicalFileProvider(Path.GetFullPath(folder)), ServeUnknownFileTypes = true });
        try
        {
            await web.StartAsync();
        }
        catch (IOException failure) when (failure.InnerException is AddressInUseException)
        {
            throw new ListenException(settings.Address, settings.ContentPort, SocketError.AddressAlreadyInUse);
        }
        return new(web, settings.Host);
    }

    public async ValueTask DisposeAsync() => await _web.DisposeAsync();
}
