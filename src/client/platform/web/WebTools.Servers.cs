using System.Collections;

namespace Mirad;

public static partial class WebTools
{
    /// <summary>Waits for the answer. Empty when there is none.</summary>
    /// <param name="writeKey">Shows servers that are not open to everybody.</param>
    public static string GetServerListJson(string writeKey)
    {
        var parameters = new Dictionary<string, string> { ["client_id"] = CurrentClientId };
        if (!string.IsNullOrEmpty(writeKey)) parameters["white_key"] = writeKey;
        return Post(ServerAPI, parameters);
    }

    /// <summary>Waits for the answer. Null without any game server.</summary>
    public static ServerInfo? GetServerListNode(string writeKey)
    {
        var servers = new ServerInfo();
        if (GetServerListJson(writeKey) is { Length: > 0 } answer) servers.TryPrase(answer);
        return servers.inited ? servers : null;
    }

    /// <summary>Calls with the <see cref="ServerInfo"/>, or with nothing when there was no answer.</summary>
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
        return Ask("serverlist", url, answer =>
        {
            var servers = answer is null ? null : new ServerInfo();
            servers?.TryPrase(answer!);
            found(servers);
        });
    }
}
