using Mirad;
using Mirad.Maths;
using Network;

namespace VeRazov;

// Relations to other characters, and whether this one may be attacked.
public partial class Character
{
    protected partial class Life
    {
        public List<ulong> FightBackList = [], FightBackShowList = [];
        public DateTime FightTipTime = WallClock.Now;
    }

    private const int Relations = 5;
    private static readonly TimeSpan FightTipPause = TimeSpan.FromSeconds(5);

    private Dictionary<int, List<ulong>>? m_targetList;
    private readonly List<ulong> getList = [];

    /// <summary>Object codes by <see cref="Force"/>; followers return their owner's. Null for models in panels and for NPCs.</summary>
    public virtual Dictionary<int, List<ulong>>? TargetList { get => m_targetList; set => m_targetList = value; }

    protected virtual bool KnowsOthers => !IsPatternEntity() && !IsNpc();

    private void CreateTargetLists()
    {
        if (KnowsOthers) m_targetList ??= NewTargetLists();
    }

    protected static Dictionary<int, List<ulong>> NewTargetLists() =>
        Enumerable.Range(0, Relations).ToDictionary(relation => relation, _ => new List<ulong>());

    public virtual void ClearTargetList()
    {
        if (TargetList is not { } lists) return;
        foreach (var list in lists.Values) list.Clear();
        lists[(int)Force.Self].Add(m_code);
    }

    /// <summary>Updates the relation to another character.</summary>
    public void CheckCamp(Character? target)
    {
        if (target == null || target.code == m_code || TargetList == null) return;
        var relation = CombatUtils.GetRelation(this, target);
        if (relation >= 0) SetCharacterRelation(target, relation);
    }

    private void SetCharacterRelation(Character target, int relation)
    {
        RemoveCharacter(target.code);
        TargetList?[relation].Add(target.code);
        // The relation determines the colour of the other's name.
        if (IsLocalPlayer()) HUDManager.Instance.AddHudChangedCharacters(target);
    }

    public void RemoveCharacter(ulong tarCode)
    {
        if (TargetList is not { } lists) return;
        for (var relation = 0; relation < Relations; relation++) lists[relation].Remove(tarCode);
    }

    public bool GetRelation(Character tar, int relation) => TargetList is { } lists && lists[relation].Contains(tar.code);

    /// <summary>The codes of all characters with a relation. The lists of friends and of the team are only valid until the next call.</summary>
    public List<ulong> GetTargetList(int relation)
    {
        getList.Clear();
        // Skills and trees may name a relation that doesn't exist.
        if (TargetList is not { } lists || !lists.TryGetValue(relation, out var codes)) return getList;
        if ((Force)relation is not (Force.Friend or Force.Team)) return codes;
        getList.AddRange(lists[(int)Force.Self]);
        if ((Force)relation == Force.Friend) getList.AddRange(lists[(int)Force.Friend]);
        getList.AddRange(lists[(int)Force.Team]);
        return getList;
    }

    /// <summary>Can it be targeted by an attack?</summary>
    public virtual bool IsCanAttack() =>
        m_stateAutomat?.currentState != null && !HasFlag(ECharacterFlag.PKProtect | ECharacterFlag.DeadFinish);

    /// <summary>Protects the character while it is in one of the map's safe areas.</summary>
    protected void CheckSafeTrigger(Vector3 position)
    {
        var scene = GameSceneManager.Instance;
        if (scene.mapsettingData?.Safe is not { } areas) return;
        var safe = false;
        foreach (var area in areas)
            safe |= area.Count == 4 && MathF.Abs(position.x - area[0]) < area[2] && MathF.Abs(position.z - area[1]) < area[3];
        if (safe == HasFlag(ECharacterFlag.PKProtect)) return;
        SetFlag(ECharacterFlag.PKProtect, safe);
        if (!IsLocalPlayer()) return;
        BattleUIManager.Instance.SafeTriggerTip(safe);
        if (!safe && scene.currentMapAI == EMapAI.Manor) NetSender.Instance.SendManorExitSafeArea();
    }

    public uint RedValue { get => Number(CharacterBaseAttribute.RedValue); set => SetBaseProp(CharacterBaseAttribute.RedValue, value); }
    public uint RedBuffCount { get => Number(CharacterBaseAttribute.RedBuffCount); set => SetBaseProp(CharacterBaseAttribute.RedBuffCount, value); }
    public uint CampId => Number(CharacterBaseAttribute.Camp);
    public uint CampMark { get => Number(CharacterBaseAttribute.CampMark); set => SetBaseProp(CharacterBaseAttribute.CampMark, value); }
    public uint DropOwn { get => Number(CharacterBaseAttribute.DropOwn); set => SetBaseProp(CharacterBaseAttribute.DropOwn, value); }

    /// <summary>Is its name red, as a killer of other players? Only some maps show that.</summary>
    public bool IsRedName()
    {
        var threshold = globalSetupData.Get("Redname2")?.Param ?? 0;
        if (threshold >= 0 && RedValue < threshold) return false;
        return GameSceneManager.Instance.mapsettingData?.Redname == 1;
    }

    public virtual EInfluence GetInfluence() => EInfluence.None;

    public List<ulong> FightBackList { get => _life.FightBackList; set => _life.FightBackList = value; }
    public List<ulong> FightBackShowList { get => _life.FightBackShowList; set => _life.FightBackShowList = value; }

    /// <summary>A player who has attacked may be attacked back, even on peaceful maps.</summary>
    public void AddToFightBackList(ulong playerID)
    {
        if (GameSceneManager.Instance.FindEntity(playerID) is not Character attacker || attacker.IsDead()) return;
        if (!_life.FightBackList.Contains(playerID))
        {
            if (GameSceneManager.Instance.currentPKType == PKFlag.Pease && WallClock.Now - _life.FightTipTime > FightTipPause)
            {
                BattleUIManager.Instance.ShowSpecTips(LuaCallCS.String0("BranchAuto1477"));
                _life.FightTipTime = WallClock.Now;
            }
            _life.FightBackList.Add(playerID);
            SetCharacterRelation(attacker, (int)Force.Enemy);
        }
        if (_life.FightBackShowList.Contains(playerID)) return;
        _life.FightBackShowList.Add(playerID);
        BattleUIManager.Instance.RefeshBeatBackPanel();
    }

    public void RemoveFromFightBackList(ulong playerID)
    {
        if (_life.FightBackList.Remove(playerID)) GameSceneManager.Instance.CampChange(this);
        if (!_life.FightBackShowList.Remove(playerID)) return;
        BattleUIManager.Instance.ResetCurrSelect(playerID);
        BattleUIManager.Instance.RefeshBeatBackPanel();
    }

    /// <summary>Characters that may be attacked back stay enemies after the relations were updated.</summary>
    public void RefreshFightBackList()
    {
        foreach (var code in _life.FightBackList)
            if (GameSceneManager.Instance.FindEntity(code) is Character attacker && !attacker.IsDead())
                SetCharacterRelation(attacker, (int)Force.Enemy);
    }
}
