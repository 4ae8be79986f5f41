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

    private ContentServer(WebApplication web) => _web = web;

    public string Address => _web.Urls.First();

    /// <param name="port">0 for any free port.</param>
    public static async Task<ContentServer> StartAsync(string folder, string host, int port, Func<string> serverList)
    {
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        builder.WebHost.UseUrls($"http://{host}:{port}");
        var web = builder.Build();
        web.MapGet("/serverlist", () => Results.Text(serverList(), "application/json"));
        web.UseStaticFiles(new StaticFileOptions { FileProvider = new PhysicalFileProvider(Path.GetFullPath(folder)), ServeUnknownFileTypes = true });
        try
        {
            await web.StartAsync();
        }
        catch (IOException failure) when (failure.InnerException is AddressInUseException)
        {
            throw new ListenException(IPAddress.Parse(host), port, SocketError.AddressAlreadyInUse);
        }
        return new(web);
    }

    public async ValueTask DisposeAsync() => await _web.DisposeAsync();
}
