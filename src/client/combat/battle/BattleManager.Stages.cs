namespace Mirad;

// Maps with several stages of increasing difficulty.
public sealed partial class BattleManager
{
    private const int LastsUntil = 1, HoldsUntil = 4;

    private List<uint> m_successStageList = [], m_failStageList = [];
    private uint m_curStage;
    private int m_waveKillMonsterNum;

    /// <summary>The end of the current stage, in server time in seconds; 0 when it has none.</summary>
    public double StageFinishTime { get; private set; }

    public int Difficulty => m_successStageList.Count + 1;
    public int CurrRealStage => m_failStageList.Count + m_successStageList.Count + 1;

    private void ClearStages()
    {
        m_successStageList.Clear();
        m_failStageList.Clear();
        (m_curStage, StageFinishTime, m_waveKillMonsterNum) = (0, 0, 0);
    }

    public List<uint>? SuccessStageList
    {
        get => m_successStageList;
        set
        {
            if (value == null) return;
            bool grew = value.Count > m_successStageList.Count;
            m_successStageList = value;
            if (!grew) return;
            BattleUIManager.Instance.StageUpAnim(Difficulty);
            Tell(Scene.currentMapAI switch
            {
                EMapAI.Sprite => "SpriteDungeonManager",
                EMapAI.SeaFight => "SeaFightManager",
                _ => null,
            }, "StageDifficultyChange", Difficulty);
        }
    }

    public List<uint>? FailStageList
    {
        get => m_failStageList;
        set
        {
            m_failStageList = value ?? m_failStageList;
            BattleUIManager.Instance.RefreshStagePanel();
        }
    }

    public uint CurMapStage
    {
        get => m_curStage;
        set
        {
            if (value == m_curStage || MapStageData.Get((int)value) is not { } row) return;
            m_curStage = value;
            bool ends = row.StageTarget is [[LastsUntil or HoldsUntil, _, _, ..], ..];
            StageFinishTime = ends ? (LuaScriptManager.Instance.OrNull()?.serverTime ?? 0) + row.StageTarget![0][2] / 1000 : 0;
            BattleUIManager.Instance.RefreshStagePanel();
        }
    }

    public bool StageIsReach(int stage) => m_successStageList.Contains((uint)stage);

    /// <summary>Monsters killed in the present wave.</summary>
    public int WaveKillMonsterNum
    {
        get => m_waveKillMonsterNum;
        set
        {
            m_waveKillMonsterNum = value;
            Tell(Scene.currentMapAI switch
            {
                EMapAI.Dwarf => "DwarfDungeonManager",
                EMapAI.Sprite => "SpriteDungeonManager",
                EMapAI.LoversFB => "LoversManager",
                _ => null,
            }, "WaveKillMonsterNumChange", value);
        }
    }

    private static void Tell(string? script, string function, object value)
    {
        if (script != null) LuaConfigManager.Instance.GetCfg(script)?.Get<LuaFunction>(function)?.Call(value);
    }
}
