using System.Collections;
using System.Net.Sockets;
using System.Text;

namespace Mirad;

/// <summary>The web services for the login: server list, notices, verification codes and progress events.</summary>
public static partial class WebTools
{
    public const string DefaultUserAgent = "Mozilla/4.0 (compatible; Mirad)";

    internal const string FormType = "application/x-www-form-urlencoded";

    private static readonly TimeSpan MaxWait = TimeSpan.FromSeconds(10);
    private static readonly HttpClient Client = new()
    {
        Timeout = MaxWait,
        MaxResponseContentBufferSize = 16 << 20,
        DefaultRequestHeaders = { { "User-Agent", DefaultUserAgent } },
    };

    /// <summary>True if the player uses a partner's account.</summary>
    public static bool bIsVaSkiYYBQQLogin;

    public static string NoticeApi => PlatformToGame.GetNoticeAPI();

    public static string ServerAPI => PlatformToGame.GetGameServerListURL() + "/serverlist";

    public static string SendVerifyCodeAPI => PlatformToGame.GetSendVerifyCodeURL() + "send";

    public static string ClientId => PlatformToGame.GetClientId();

    /// <summary>The same for test servers.</summary>
    public static string ClientIdTest => ClientId.Split(':') is [var application, var channel, var version, var word]
        ? $"{application}:{channel}:{version}.1:{word}"
        : ClientId;

    public static string ChildChannel => PlatformInterface.UsesSdk ? PlatformInterface.getChildChannel() ?? "" : "";

    public static string VaskiNextChannel => PlatformInterface.UsesSdk ? PlatformInterface.getNextChannel() ?? "" : "";

    public static string getChildChannel() => ChildChannel;

    public static void getYYBLoginType() => bIsVaSkiYYBQQLogin = PlatformToGame.GetYsdkLoginType() == 1;

    /// <summary>Sends a form and blocks until the response arrives. Null if there is none, which is logged.</summary>
    public static HttpResponseMessage? CreatePostHttpResponse(string url, IDictionary<string, string>? parameters, Encoding charset)
    {
        try
        {
            var form = string.Join('&', (parameters ?? new Dictionary<string, string>()).Select(pair => Pair(pair.Key, pair.Value)));
            // Runs on the thread pool, so that blocking the caller's thread cannot cause a deadlock.
            var response = Task.Run(() => Client.PostAsync(url, new StringContent(form, charset, FormType))).GetAwaiter().GetResult();
            return response.EnsureSuccessStatusCode();
        }
        catch (Exception e) when (IsNoAnswer(e))
        {
            Log.Exception(e);
            return null;
        }
    }

    private static string CurrentClientId => GameResourceVersion.Instance.IsTest ? ClientIdTest : ClientId;

    private static string Pair(string name, string value) => $"{Uri.EscapeDataString(name)}={Uri.EscapeDataString(value)}";

    private static string Post(string url, Dictionary<string, string> parameters)
    {
        using var response = CreatePostHttpResponse(url, parameters, Encoding.UTF8);
        return response is null ? "" : Task.Run(() => TextOf(response.Content)).GetAwaiter().GetResult();
    }

    /// <summary>Sends a request without blocking the game. The response is null if there is none within ten seconds, which is logged.</summary>
    private static IEnumerator Ask(string service, string url, Action<string?> received, params (string Name, string Value)[] headers)
    {
        var request = Task.Run(async () =>
        {
            using var message = new HttpRequestMessage(HttpMethod.Get, url);
            foreach (var (name, value) in headers)
                message.Headers.TryAddWithoutValidation(name, value);
            using var response = await Client.SendAsync(message);
            return await TextOf(response.EnsureSuccessStatusCode().Content);
        });
        while (!request.IsCompleted) yield return null;
        if (request.IsCompletedSuccessfully)
            received(request.Result);
        else
        {
            // The query may contain the key for closed servers.
            Log.Error($"{service} url:{url.Split('?')[0]}  error info:{request.Exception?.InnerException?.Message ?? "no answer in time"}");
            received(null);
        }
    }

    // ReadAsStringAsync refuses encodings that .NET doesn't know by the name, such as "utf8".
    private static async Task<string> TextOf(HttpContent content)
    {
        var name = content.Headers.ContentType?.CharSet?.Trim('"') ?? "";
        var encoding = Array.Find(Encoding.GetEncodings(), known => known.Name.Equals(name, StringComparison.OrdinalIgnoreCase))?.GetEncoding()
            ?? CodePagesEncodingProvider.Instance.GetEncoding(name) ?? Encoding.UTF8;
        using var reader = new StreamReader(await content.ReadAsStreamAsync(), encoding);
        return await reader.ReadToEndAsync();
    }

    private static void Start(IEnumerator steps) => Common.Root.coro.OrNull()?.StartTask(steps);

    /// <summary>Passes the result to a script function and disposes that.</summary>
    private static Action<T?> Once<T>(LuaFunction? callback) where T : class => result =>
    {
        if (callback is null) return;
        using (callback)
            if (result is null)
                callback.Tell();
            else
                callback.Tell(result);
    };

    // HttpClient passes the SocketException on if the server resets a new connection.
    internal static bool IsNoAnswer(Exception e) => e is HttpRequestException or SocketException or OperationCanceledException or UriFormatException
        or InvalidOperationException or NotSupportedException;
}
