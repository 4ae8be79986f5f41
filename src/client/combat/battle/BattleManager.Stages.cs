/*
 * Tracks the player's progress through a map's stages and the kills in the current wave, all kept
 * in the per-map state, so a new map starts from nothing. Difficulty and stage number are derived
 * from the lists of passed and failed stages. The setters store a new value first and then inform
 * the battle UI, the scripts or both, so listeners that read back see the new state.
 */
namespace Mirad;

// Maps with several stages of increasing difficulty.
public sealed partial class BattleManager
{
    private const int LastsUntil = 1, HoldsUntil = 4;

    private sealed partial class OfMap
    {
        public List<uint> SuccessStages = [], FailStages = [];
        public uint Stage;
        public double StageFinishTime;
        public int WaveKilled;
    }

    /// <summary>The end of the current stage, in server time in seconds; 0 when it has none.</summary>
    public double StageFinishTime => _map.StageFinishTime;

    public int Difficulty => _map.SuccessStages.Count + 1;
    /// <summary>
    /// Failed stages count here but not in the difficulty: with two passed and one failed, this is
    /// 4 and Difficulty is 3.
    /// </summary>
    public int CurrRealStage => _map.FailStages.Count + _map.SuccessStages.Count + 1;

    public List<uint>? SuccessStageList
    {
        get => _map.SuccessStages;
        set
        {
            if (value == null) return;
            // Compared before the list is replaced. Only a longer list is announced; an equal or
            // shorter one is stored silently.
            var grew = value.Count > _map.SuccessStages.Count;
            _map.SuccessStages = value;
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
        get => _map.FailStages;
        set
        {
            // Null keeps the old list, but the panel is still refreshed.
            _map.FailStages = value ?? _map.FailStages;
            BattleUIManager.Instance.RefreshStagePanel();
        }
    }

    public uint CurMapStage
    {
        get => _map.Stage;
        set
        {
            // A stage without a table row is ignored, so the previous stage and its end time stay.
            if (value == _map.Stage || MapStageData.Get((int)value) is not { } row) return;
            _map.Stage = value;
            var ends = row.StageTarget is [[LastsUntil or HoldsUntil, _, _, ..], ..];
            // The third value is in milliseconds: 90000 ends the stage 90 seconds after the
            // present server time.
            _map.StageFinishTime = ends ? (LuaScriptManager.Instance.OrNull()?.serverTime ?? 0) + row.StageTarget![0][2] / 1000 : 0;
            BattleUIManager.Instance.RefreshStagePanel();
        }
    }

    public bool StageIsReach(int stage) => _map.SuccessStages.Contains((uint)stage);

    /// <summary>Monsters killed in the present wave.</summary>
    public int WaveKillMonsterNum
    {
        get => _map.WaveKilled;
        set
        {
            _map.WaveKilled = value;
            // On other maps the script is null and Tell does nothing.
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
        if (script != null) ScriptTables.Tell(script, function, value);
    }
}
