using System.Globalization;
using Network.Messages;

namespace Mirad;

// The servers that an account played on, the last one first, with the character that was there. Each account has a setting of its own.
public static partial class WebTools
{
    private const char BetweenRecords = ',';
    private const char BetweenFields = '|';

    public static List<LoginInfo> listLoginInfo { get; } = [];

    /// <summary>Reads the account's servers; without an account, those of the one that was used last.</summary>
    public static void LoadLocalLoginInfos(string strAccount)
    {
        listLoginInfo.Clear();
        var account = string.IsNullOrEmpty(strAccount) ? CurrentAccount : strAccount;
        if (account.Length > 0)
            PraseInfo(StoredSettings.GetText(account));
    }

    /// <summary>Remembers the character that the player last used on this server.</summary>
    public static void SetLatestServerInfo(string name, int level, int headIcon, int carrerID) =>
        SetLatestServerInfo(StoredSettings.GetInt("ServerID", -1), name, level, headIcon, carrerID);

    /// <inheritdoc cref="SetLatestServerInfo(string, int, int, int)"/>
    public static void SetLatestServerInfo(int serverId, string name, int level, int headIcon, int carrerID)
    {
        if (serverId < 0)
            return;
        LoadLocalLoginInfos("");
        listLoginInfo.RemoveAll(info => info.m_serverid == serverId);
        listLoginInfo.Insert(0, new() { m_serverid = (ushort)serverId, m_name = name, m_level = level, m_headid = headIcon, m_career = (short)carrerID });
        SaveLatestServerInfo();
    }

    public static void SaveLatestServerInfo()
    {
        if (CurrentAccount.Length > 0 && listLoginInfo.Count > 0)
            StoredSettings.SetText(CurrentAccount, string.Join(BetweenRecords, listLoginInfo.Select(info => string.Create(CultureInfo.InvariantCulture,
                $"{info.m_serverid}|{Escape(info.m_name)}|{info.m_level}|{info.m_headid}|{info.m_career}"))));
    }

    /// <summary>Adds the servers of a stored text. Records that cannot be read are left out.</summary>
    public static void PraseInfo(string loginInfo)
    {
        foreach (var record in loginInfo.Split(BetweenRecords))
            if (record.Split(BetweenFields) is [var server, var name, var level, var head, var career, ..]
                && ushort.TryParse(server, CultureInfo.InvariantCulture, out var serverId) && int.TryParse(level, CultureInfo.InvariantCulture, out var levelNumber)
                && int.TryParse(head, CultureInfo.InvariantCulture, out var headId) && short.TryParse(career, CultureInfo.InvariantCulture, out var careerId))
                listLoginInfo.Add(new() { m_serverid = serverId, m_name = Uri.UnescapeDataString(name), m_level = levelNumber, m_headid = headId, m_career = careerId });
    }

    private static string CurrentAccount => StoredSettings.GetText("m_platformAccount");

    // Only what would break the list: names stay readable.
    private static string Escape(string name) => name.Replace("%", "%25").Replace(",", "%2C").Replace("|", "%7C");
}
