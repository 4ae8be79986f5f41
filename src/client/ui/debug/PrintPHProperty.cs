using System.Globalization;

namespace Mirad;

/// <summary>For testers: appends a line with the player's values from the scripts to "PropertyInfo.txt".</summary>
public sealed class PrintPHProperty
{
    /// <summary>The first number of the values' texts.</summary>
    private const int FirstNamedProperty = 317;

    private static PrintPHProperty? printPHProperty;

    private readonly OrderedDictionary<string, int> m_PlayerProperty = [];
    private readonly ulong m_ID;
    private readonly string? m_Name;
    private uint m_TaskID;

    internal PrintPHProperty(ulong code, string? name) => (m_ID, m_Name) = (code, name);

    /// <summary>Created at the first access, for the player who is in the scene then.</summary>
    public static PrintPHProperty Instance => printPHProperty ??= GameSceneManager.Instance.localPlayer is { } player
        ? new(player.code, player.Name)
        : throw new InvalidOperationException("There is no player yet.");

    public uint TaskID { set => m_TaskID = value; }

    // The program's own folder may be read-only.
    private static string path => Path.Combine(AppPaths.PersistentData, "PropertyInfo.txt");

    /// <summary>Lets the scripts request the values from the server.</summary>
    public void RequiePropertyMessage()
    {
        if (LuaScriptManager.GetInstance().RunLua("manager/PropertiesManager.lua") is not { } module) return;
        module.RawGetFunction("SetPlayerPropertyCallBack")?.Tell();
        module.RawGetFunction("RequestU2GS_PlayerProperty")?.Tell();
    }

    public void GetProperty()
    {
        m_PlayerProperty.Clear();
        if (LuaScriptManager.GetInstance().RunLua("manager/PlayerInfo.lua") is { } module) Gather(module);
        WriteInFile();
    }

    public void WriteInFile() => File.AppendAllText(path,
        string.Create(CultureInfo.InvariantCulture,
            $"{m_TaskID},{m_ID},{m_Name},{string.Concat(m_PlayerProperty.Values.Select(value => $"{value},"))}\n"));

    private void Gather(LuaTable module)
    {
        using var battleValue = module.RawGetFunction("getBattleValue");
        using var level = module.RawGetFunction("getLevel");
        using var battleProp = module.RawGetFunction("getBattleProp");
        Add("BranchAuto2361", level?.AskAll());
        Add("BranchAuto2362", battleValue?.AskAll());
        for (var id = 0; id <= (int)CharacterBattleAttribute.AllCount; id++)
            Add($"AttributeName{id - FirstNamedProperty}", battleProp?.AskAll(id));
    }

    // A value whose key has no text is stored under the key, so that the columns keep their order.
    private void Add(string key, object?[]? answer)
    {
        if (answer is not [var value, ..]) return;
        var text = TextManager.Instance.GetStringByName(key);
        m_PlayerProperty[text.Length == 0 || m_PlayerProperty.ContainsKey(text) ? key : text] = Convert.ToInt32(value, CultureInfo.InvariantCulture);
    }
}
