using System.Collections;

namespace Mirad;

public static partial class WebTools
{
    /// <summary>Blocks until the response arrives. Empty if there is none.</summary>
    /// <param name="writeKey">Also lists servers that aren't open to everybody.</param>
    public static string GetServerListJson(string writeKey)
    {
        var parameters = new Dictionary<string, string> { ["client_id"] = CurrentClientId };
        if (!string.IsNullOrEmpty(writeKey)) parameters["white_key"] = writeKey;
        return Post(ServerAPI, parameters);
    }

    /// <summary>Blocks until the response arrives. Null if there is no game server.</summary>
    public static ServerInfo? GetServerListNode(string writeKey)
    {
        var servers = new ServerInfo();
        if (GetServerListJson(writeKey) is { Length: > 0 } response) servers.TryPrase(response);
        return servers.inited ? servers : null;
    }

    /// <summary>The callback gets the <see cref="ServerInfo"/>, or nil if there was no response.</summary>
    public static void GetServerListNodeAsyn(string writeKey, LuaFunction? callback)
    {
        if (callback is not null) Start(GetServerListNodeWWW(writeKey, callback));
    }

    /// <inheritdoc cref="GetServerListNodeAsyn"/>
    public static IEnumerator GetServerListNodeWWW(string writeKey, LuaFunction? callback) => AskForServers(writeKey, Once<ServerInfo>(callback));

    internal static IEnumerator AskForServers(string writeKey, Action<ServerInfo?> found)
    {
        var url = $"{ServerAPI}?{Pair("client_id", CurrentClientId)}";
        if (!string.IsNullOrEmpty(writeKey)) url += "&" + Pair("white_key", writeKey);
        if (ChildChannel.Length > 0) url += "&" + Pair("subchannel", ChildChannel);
        return Ask("serverlist", url, response =>
        {
            var servers = response is null ? null : new ServerInfo();
            servers?.TryPrase(response!);
            found(servers);
        });
    }
}
