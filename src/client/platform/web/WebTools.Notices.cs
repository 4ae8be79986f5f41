/*
 * Requests login notices and phone verification codes, each in a blocking form and as a coroutine
 * for scripts. The blocking methods send a form through Post, which gives an empty string on
 * failure; the coroutines send a GET through Ask, which passes null instead. Both ways end in the
 * same parsers, and Once hands the parsed object to the script function and then disposes that
 * function.
 */
using System.Collections;
using System.Text.Json;

namespace Mirad;

public static partial class WebTools
{
    /// <summary>Blocks until the response arrives. Empty if there is none.</summary>
    public static string GetNotice(string ntype)
    {
        var parameters = new Dictionary<string, string> { ["client_id"] = ClientId, ["type"] = ntype };
        // A stored ServerID of 0 means no server and leaves serverid out; 12 adds serverid=12.
        if (StoredSettings.GetInt("ServerID") is not 0 and var server) parameters["serverid"] = $"{server}";
        return Post(NoticeApi, parameters);
    }

    /// <summary>Blocks until the response arrives.</summary>
    public static NoticeNode GetNoticeNode(string ntype) => GetNotice(ntype) is { Length: > 0 } response ? NoticeNode.Parse(response) : new();

    /// <summary>The callback gets a <see cref="NoticeNode"/>, which is empty if there was no response.</summary>
    public static void GetNoticeNodeAsyn(string ntype, LuaFunction? callback)
    {
        if (callback is not null) Start(GetNoticeNodeWWW(ntype, callback));
    }

    /// <inheritdoc cref="GetNoticeNodeAsyn"/>
    public static IEnumerator GetNoticeNodeWWW(string ntype, LuaFunction? callback)
    {
        // A null ntype becomes empty text, since Uri.EscapeDataString in Pair throws on null.
        var url = $"{NoticeApi}?{Pair("client_id", CurrentClientId)}&{Pair("type", ntype ?? "")}";
        if (ChildChannel.Length > 0) url += "&" + Pair("subchannel", ChildChannel);
        url += "&" + Pair("language", GameLocalVersion.Instance.CurLanguage.ToString());
        var found = Once<NoticeNode>(callback);
        return Ask("notice", url, response => found(response is null ? new() : NoticeNode.Parse(response)));
    }

    /// <summary>Blocks until a code was sent to the phone. Null without a response.</summary>
    public static BundlePhone? SendVerifyKeyHttp(string phoneNum) =>
        Post(SendVerifyCodeAPI, PhoneForm(phoneNum)) is { Length: > 0 } response ? BundlePhone.Parse(response) : null;

    /// <summary>The callback gets a <see cref="BundlePhone"/>, which is empty if there was no response.</summary>
    public static void SendVerifyKey(string phoneNum, LuaFunction? callback) => Start(SendVerifyKeyWWW(PhoneForm(phoneNum), callback));

    /// <inheritdoc cref="SendVerifyKey"/>
    public static IEnumerator SendVerifyKeyWWW(IDictionary<string, string> values, LuaFunction? callback)
    {
        var found = Once<BundlePhone>(callback);
        // The pairs travel as request headers of the GET, whereas SendVerifyKeyHttp posts the same
        // ones as a form body.
        return Ask("verify", SendVerifyCodeAPI, response => found(response is null ? new() : BundlePhone.Parse(response)),
            [.. values.Select(pair => (pair.Key, pair.Value))]);
    }

    /// <summary>
    /// The token is read from the settings at each call, so a newly stored one counts from the next
    /// request on.
    /// </summary>
    private static Dictionary<string, string> PhoneForm(string phoneNum) =>
        new() { ["access_token"] = StoredSettings.GetText("m_accessToken"), ["type"] = "bindphone", ["tell"] = phoneNum };

    /// <summary>The notices for the login screen.</summary>
    public sealed class NoticeNode
    {
        public List<NoticeItem> NodeList { get; set; } = [];

        public static NoticeNode Parse(string? str)
        {
            // ListIn gives an empty array for a failed or unreadable response, so the result is
            // then an empty node, not null. The null list name means that "data" itself is the
            // array. Of two notices with the status "show" and "hide", only the first is kept.
            var notices = new NoticeNode();
            foreach (var notice in ListIn(str, null))
                if (Text(notice, "status") == "show")
                    notices.NodeList.Add(new(Text(notice, "title") ?? "", Text(notice, "content") ?? "", Text(notice, "fgi") ?? ""));
            return notices;
        }

        /// <summary>A title and a text.</summary>
        public sealed record NoticeItem(string text1, string text2, string platformId);
    }

    /// <summary>The result of a request for a verification code.</summary>
    public sealed class BundlePhone
    {
        /// <summary>
        /// Null if the response lacks it or cannot be read. Parse accepts any code, so callers have
        /// to check it themselves.
        /// </summary>
        public string? errorCode { get; private init; }
        public string? message { get; private init; }
        public string? verifyid { get; private init; }
        public string? expire_time { get; private init; }

        public static BundlePhone Parse(string str)
        {
            try
            {
                using var document = JsonDocument.Parse(str);
                // A default element has the kind Undefined, for which Member returns null. A
                // response without "data" thus keeps its code and message, while verifyid and
                // expire_time are null.
                var data = Member(document.RootElement, "data") ?? default;
                return new()
                {
                    errorCode = Text(document.RootElement, "error_code"),
                    message = Text(document.RootElement, "message"),
                    verifyid = Text(data, "verify_id"),
                    expire_time = Text(data, "expire_time"),
                };
            }
            catch (JsonException e)
            {
                Log.Error($"The service's response cannot be read: {e.Message}");
                return new();
            }
        }
    }
}
