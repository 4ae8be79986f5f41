/*
 * Turns the server list response into login and game servers and picks the login server to connect
 * to. TryPrase gets the raw entries from ListIn, lets ServerInfoNode.ParseNode convert each one
 * and sorts the results into the two lists. SelectLoginServer then sets curIndex, from which
 * LoginIp and LoginPort derive the address, so it has to run after TryPrase. ListIn, Member and
 * Text are also the JSON helpers for the notices and verification codes.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text.Json;

namespace Mirad;

public static partial class WebTools
{
    /// <summary>The available servers.</summary>
    public sealed class ServerInfo
    {
        /// <summary>True if there is a server to play on.</summary>
        public bool inited { get; private set; }

        public List<ServerInfoNode> m_loginServerList { get; } = [];

        public List<ServerInfoNode> m_gameServerList { get; } = [];

        /// <summary>The index of the selected login server, or -1.</summary>
        public int curIndex { get; set; } = -1;

        /// <summary>The address of the selected login server; without one, that of the version file.</summary>
        public string LoginIp => Chosen?.m_ip ?? GameResourceVersion.Instance.loginIp;

        /// <inheritdoc cref="LoginIp"/>
        public int LoginPort => Chosen?.m_port ?? GameResourceVersion.Instance.loginPort;

        /// <summary>
        /// ElementAtOrDefault gives null for -1 and for an index past the end, which makes the
        /// address fall back to the version file.
        /// </summary>
        private ServerInfoNode? Chosen => m_loginServerList.ElementAtOrDefault(curIndex);

        /// <summary>Parses the service's response. Errors are logged, and invalid servers are skipped.</summary>
        public void TryPrase(string nodestr)
        {
            // Cleared before parsing, so a failed response leaves both lists empty and inited
            // false, not the servers of an earlier call.
            m_loginServerList.Clear();
            m_gameServerList.Clear();
            // Entries without an ip are skipped silently; those that ParseNode rejects are logged
            // there.
            foreach (var node in ListIn(nodestr, "list"))
                if (Text(node, "ip") is not null && ServerInfoNode.ParseNode(node) is { } server)
                    (server.m_serverType == ServerInfoNode.LoginServer ? m_loginServerList : m_gameServerList).Add(server);
            inited = m_gameServerList.Count > 0;
        }

        /// <summary>Selects a random login server of the area. Keeps the selection if the area has none.</summary>
        public void SelectLoginServer(int areaID)
        {
            // Collects positions, since curIndex is one: with the areas 1, 2, 1 and areaID 1 the
            // candidates are 0 and 2.
            var candidates = Enumerable.Range(0, m_loginServerList.Count).Where(i => m_loginServerList[i].m_areaID == areaID).ToArray();
            if (candidates.Length > 0) curIndex = candidates[RandomNumberGenerator.GetInt32(candidates.Length)];
        }

        public sealed class ServerInfoNode
        {
            public const int LoginServer = 1;
            public const int GameServer = 2;

            /// <summary>
            /// The numbers leave this class as m_state, so reordering the names would change what
            /// callers see.
            /// </summary>
            private enum State { General, Hot, Full, Debug, Closed = 5, Hidden }

            // Checked in this order; a later match overrides an earlier one.
            private static readonly (string Word, State State)[] Labels =
                [("general", State.General), ("hot", State.Hot), ("full", State.Full), ("censor", State.General)];
            /// <summary>
            /// A match here takes precedence over the labels.
            /// </summary>
            private static readonly (string Word, State State)[] Statuses = [("debug", State.Debug), ("hide", State.Hidden), ("close", State.Closed)];

            public bool isSDK { get; private init; }
            public int m_serverType { get; private init; } = -1;
            public int m_serverID { get; private init; } = -1;
            public string m_name { get; private init; } = "";
            public string m_ip { get; private init; } = "";
            public int m_port { get; private init; } = -1;
            public string m_version { get; private init; } = "";
            public int m_showorder { get; private init; } = -1;

            /// <summary>0 normal, 1 hot, 2 full, 3 test, 5 closed, 6 hidden.</summary>
            public int m_state { get; private init; } = -1;

            public bool m_remmond { get; private init; }
            public bool m_isnew { get; private init; }

            /// <summary>In seconds since 1970.</summary>
            public string m_begintime { get; private init; } = "";

            /// <summary>As received from the service.</summary>
            public string m_stoptime { get; private init; } = "";

            public int m_areaID => GetAreaIDByServerID();

            /// <summary>
            /// The ID's leading digits are the area: login server 12003 and game server 120045 both
            /// belong to area 12.
            /// </summary>
            public int GetAreaIDByServerID() => m_serverType == LoginServer ? m_serverID / 1000 : m_serverID / 10_000;

            /// <summary>Null if something is missing, which is logged.</summary>
            public static ServerInfoNode? ParseNode(JsonElement node)
            {
                // A missing or malformed number or date throws. Catching that per entry loses one
                // server instead of the whole list.
                try
                {
                    string label = Text(node, "label") ?? "", status = Text(node, "status") ?? "";
                    // A time without an offset counts as the device's local time. "1970-01-02
                    // 08:00:00+08:00" makes m_begintime "86400" on every device.
                    var opens = DateTime.Parse(Text(node, "open_time") ?? "", CultureInfo.InvariantCulture, DateTimeStyles.AssumeLocal);
                    // Words are found anywhere in the text, so one label can set several
                    // properties. Status "close" with label "hot" gives state 5, label "hot" alone
                    // gives 1, and no known word gives -1.
                    return new()
                    {
                        isSDK = true,
                        m_serverType = label.Contains("isagent") ? LoginServer : GameServer,
                        m_serverID = Number("serverid"),
                        m_name = Text(node, "name") ?? "",
                        m_ip = Text(node, "ip") ?? "",
                        m_port = Number("port"),
                        m_version = Text(node, "version") ?? "",
                        m_showorder = Number("showorder"),
                        m_state = Last(Statuses, status) ?? Last(Labels, label) ?? -1,
                        m_remmond = label.Contains("recommend"),
                        m_isnew = label.Contains("new"),
                        m_begintime = new DateTimeOffset(opens).ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture),
                        m_stoptime = Text(node, "close_time") ?? "",
                    };
                }
                catch (Exception e)
                {
                    Log.Error($"The server {node} cannot be read: {e.Message}");
                    return null;
                }

                int Number(string name) => int.Parse(Text(node, name) ?? "", CultureInfo.InvariantCulture);

                // Without a match LastOrDefault returns a tuple whose Word is null. The state
                // couldn't show that, because General is 0 as well.
                static int? Last((string Word, State State)[] words, string text) =>
                    words.LastOrDefault(entry => text.Contains(entry.Word)) is { Word: not null } found ? (int)found.State : null;
            }
        }
    }

    /// <summary>The elements of a successful response: its "data", or a list in there.</summary>
    private static JsonElement[] ListIn(string? response, string? list)
    {
        try
        {
            // A null response is parsed as empty text, which raises the JsonException handled
            // below.
            using var document = JsonDocument.Parse(response ?? "");
            // The clone keeps the returned elements usable after the document is disposed.
            var root = document.RootElement.Clone();
            // Another code is logged as an error, but a successful response without the expected
            // array gives an empty result silently.
            if (Text(root, "error_code") == "P1111")
                return Member(root, "data") is { } data && (list is null ? data : Member(data, list)) is { ValueKind: JsonValueKind.Array } found
                    ? [.. found.EnumerateArray()]
                    : [];
            Log.Error($"The service responded: {response}");
        }
        catch (JsonException e)
        {
            Log.Error($"The service's response cannot be read: {e.Message}\n{response}");
        }
        return [];
    }

    /// <summary>
    /// Missing members, JSON null and parents that aren't objects all give null, so lookups can be
    /// chained. TryGetProperty alone would throw on a parent of another kind.
    /// </summary>
    private static JsonElement? Member(JsonElement parent, string name) =>
        parent.ValueKind == JsonValueKind.Object && parent.TryGetProperty(name, out var member) && member.ValueKind != JsonValueKind.Null ? member
        : null;

    /// <summary>
    /// Numbers and strings read alike: 80 and "80" both give the text 80.
    /// </summary>
    private static string? Text(JsonElement parent, string name) => Member(parent, name)?.ToString();
}
