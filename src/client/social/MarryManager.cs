using VeRazov;

namespace Mirad;

/// <summary>The wedding that the player takes part in, as the scripts tell it.</summary>
public sealed class MarryManager : Singleton<MarryManager>
{
    /// <summary>States of a wedding. Before the parade nobody counts as the couple.</summary>
    public const int NoWedding = 0, Parading = 2, Feasting = 3;

    private int m_state;

    public ulong ManCode { get; private set; }
    public ulong WomanCode { get; private set; }
    public string ManName { get; set; } = "";
    public string WomanName { get; set; } = "";

    /// <summary>How splendid the wedding is.</summary>
    public int m_type { get; private set; }

    public override void Initialize()
    {
        var parade = MarryCruiseManager.Instance;
        parade.m_curiseStartAction = parade.m_curiseCompleteAction = TellScripts;
    }

    public void SetLoversCode(ulong man, ulong woman)
    {
        (ManCode, WomanCode) = (man, woman);
        KeepInView(man);
        KeepInView(woman);
    }

    public void SetBaseInfo(string man, string woman, int state, int type)
    {
        (ManName, WomanName, m_state, m_type) = (man, woman, state, type);
        if (state == NoWedding) BattleUIManager.Instance.ClearMarryExp();
    }

    public int GetCurWeddingState() => m_state;
    public bool isMarryCharacters(ulong code) => code == ManCode || code == WomanCode;

    /// <summary>The player is one of the couple.</summary>
    public bool isSelfLovers() => m_state >= Parading && GameSceneManager.Instance.localPlayer is { } player && isMarryCharacters(player.code);

    /// <summary>Refuses a trigger that only the couple may use, and says so.</summary>
    public bool isActiveTrigger(uint triggerId)
    {
        if (LoveWeddingData.Get(GameSceneManager.Instance.mapId)?.TriggerOnlyWedding?.Contains((int)triggerId) != true || isSelfLovers()) return false;
        LuaCallCS.ShowFloatText(LuaCallCS.String0("BranchAuto1455"));
        return true;
    }

    // In a crowd the couple is among those who are shown.
    private static void KeepInView(ulong code)
    {
        if (GameSceneManager.Instance.FindEntity(code) is Character partner) GameSceneManager.Instance.ResetCharacterLOD(partner);
    }

    private static void TellScripts() => LuaScriptManager.GetInstance().CallPushWithVoid("MarryManager.HideOrShowMainPanelInWedding");
}
