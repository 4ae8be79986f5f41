using VeRazov;

namespace Mirad;

/// <summary>The wedding that the player takes part in, as reported by the scripts.</summary>
public sealed class MarryManager : Singleton<MarryManager>
{
    /// <summary>States of a wedding. Before the parade nobody is treated as the couple.</summary>
    public const int NoWedding = 0, Parading = 2, Feasting = 3;

    /// <summary>What belongs to one character's time in the game.</summary>
    private sealed class OfLogin
    {
        public ulong m_ManCode, m_WomanCode;
        public string m_ManName = "", m_WoManName = "";
        public int m_state, m_type;
    }

    private OfLogin _login = new();

    public ulong ManCode { get => _login.m_ManCode; set => KeepInView(_login.m_ManCode = value); }
    public ulong WomanCode { get => _login.m_WomanCode; set => KeepInView(_login.m_WomanCode = value); }
    public string ManName { get => _login.m_ManName; set => _login.m_ManName = value; }
    public string WomanName { get => _login.m_WoManName; set => _login.m_WoManName = value; }

    /// <summary>The triggers of this map that only the couple may use.</summary>
    public List<int>? TriggerOnlyWedding => LoveWeddingData.Get(GameSceneManager.Instance.mapId)?.TriggerOnlyWedding;

    /// <summary>The luxury level of the wedding.</summary>
    public int m_type => _login.m_type;

    public override void Initialize()
    {
        var parade = MarryCruiseManager.Instance;
        (parade.m_curiseStartAction, parade.m_curiseCompleteAction) = (StartCuriseCallBack, EndCuriseCallBack);
    }

    /// <summary>The character leaves the game.</summary>
    public void BackToLogin() => _login = new();

    public void StartCuriseCallBack() => TellScripts();

    public void EndCuriseCallBack() => TellScripts();

    public void SetLoversCode(ulong man, ulong woman)
    {
        (ManCode, WomanCode) = (man, woman);
        BattleUIManager.Instance.RefreshWeddingRole();
    }

    public void SetBaseInfo(string man, string woman, int state, int type)
    {
        (_login.m_ManName, _login.m_WoManName, _login.m_state, _login.m_type) = (man, woman, state, type);
        if (state == NoWedding) BattleUIManager.Instance.ClearMarryExp();
        BattleUIManager.Instance.RefreshWeddingRole();
    }

    public int GetCurWeddingState() => _login.m_state;
    public bool isMarryCharacters(ulong code) => code == ManCode || code == WomanCode;

    /// <summary>The player is one of the couple.</summary>
    public bool isSelfLovers() => _login.m_state >= Parading && GameSceneManager.Instance.localPlayer is { } player && isMarryCharacters(player.code);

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
