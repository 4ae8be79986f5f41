using VeRazov;

namespace Mirad;

/// <summary>The wedding that the player takes part in, as reported by the scripts.</summary>
public sealed class MarryManager : Singleton<MarryManager>
{
    /// <summary>States of a wedding. Before the parade nobody is treated as the couple.</summary>
    public const int NoWedding = 0, Parading = 2, Feasting = 3;

    private ulong m_ManCode, m_WomanCode;
    private string m_ManName = "", m_WoManName = "";
    private int m_state;

    public ulong ManCode { get => m_ManCode; set => KeepInView(m_ManCode = value); }
    public ulong WomanCode { get => m_WomanCode; set => KeepInView(m_WomanCode = value); }
    public string ManName { get => m_ManName; set => m_ManName = value; }
    public string WomanName { get => m_WoManName; set => m_WoManName = value; }

    /// <summary>The triggers of this map that only the couple may use.</summary>
    public List<int>? TriggerOnlyWedding => LoveWeddingData.Get(GameSceneManager.Instance.mapId)?.TriggerOnlyWedding;

    /// <summary>The luxury level of the wedding.</summary>
    public int m_type { get; private set; }

    public override void Initialize()
    {
        var parade = MarryCruiseManager.Instance;
        (parade.m_curiseStartAction, parade.m_curiseCompleteAction) = (StartCuriseCallBack, EndCuriseCallBack);
    }

    public void StartCuriseCallBack() => TellScripts();

    public void EndCuriseCallBack() => TellScripts();

    public void SetLoversCode(ulong man, ulong woman)
    {
        (ManCode, WomanCode) = (man, woman);
        BattleUIManager.Instance.RefreshWeddingRole();
    }

    public void SetBaseInfo(string man, string woman, int state, int type)
    {
        (ManName, WomanName, m_state, m_type) = (man, woman, state, type);
        if (state == NoWedding) BattleUIManager.Instance.ClearMarryExp();
        BattleUIManager.Instance.RefreshWeddingRole();
    }

    public int GetCurWeddingState() => m_state;
    public bool isMarryCharacters(ulong code) => code == ManCode || code == WomanCode;

    /// <summary>The player is one of the couple.</summary>
    public bool isSelfLovers() => m_state >= Parading && GameSceneManager.Instance.localPlayer is { } player && isMarryCharacters(player.code);

    /// <summary>Refuses a trigger that only the couple may use, and tells the player.</summary>
    public bool isActiveTrigger(uint triggerId)
    {
        if (TriggerOnlyWedding?.Contains((int)triggerId) != true || isSelfLovers()) return false;
        LuaCallCS.ShowFloatText(LuaCallCS.String0("BranchAuto1455"));
        return true;
    }

    // Makes sure that the couple is shown in a crowd.
    private static void KeepInView(ulong code)
    {
        if (GameSceneManager.Instance.FindEntity(code) is Character partner)
            GameSceneManager.Instance.ResetCharacterLOD(partner);
    }

    private static void TellScripts() => LuaScriptManager.GetInstance().CallPushWithVoid("MarryManager.HideOrShowMainPanelInWedding");
}
