using Mirad;
using Network.Messages;
using ZuzOzidi;

namespace VeRazov;

// The character's buffs. Where the client runs the fight, a new buff is merged with similar ones or replaces them.
public partial class Character
{
    protected partial class Life
    {
        public readonly List<BuffInstance> Buffs = [];
        public readonly Dictionary<int, BuffReduce> Reduces = [];
        public int WaitServerBuffID;
    }

    /// <summary>How often a kind of hard control was repeated, and for how many seconds that still shortens it.</summary>
    public sealed class BuffReduce
    {
        private const float Window = 10;

        public float reduceTime = Window;
        public int addCount = 1;

        public bool isFree() => reduceTime == 0;
        public void InitParam() => (reduceTime, addCount) = (Window, 1);
        public int AddCount() => ++addCount;
        public void UpdateCount(float dt) => reduceTime = Math.Max(reduceTime - dt, 0);
    }

    public List<BuffInstance> BuffList => _life.Buffs;

    /// <summary>The buff that the character has given itself, until the server confirms it; 0 for none.</summary>
    public int WaitServerBuffID { get => _life.WaitServerBuffID; set => _life.WaitServerBuffID = value; }

    private static bool RunsBuffs => GameSceneManager.Instance.isLocalMode || ClientProxy.UseSkillEditor;

    /// <returns>The buff that is now active: this one, or the one it was merged into.</returns>
    public BuffInstance AddBuff(BuffInstance buff)
    {
        if (!GameSceneManager.Instance.isLocalMode) return CheckAdd(buff);
        CalcBuffLifeTime(buff);
        var related = _life.Buffs.FindAll(other => other.m_groupID != 0 && other.m_groupID == buff.m_groupID || other.m_buffId == buff.m_buffId);
        if (related.Count == 0) return CheckAdd(buff);
        if (!buff.m_replace && related.FindLast(other => other.m_casterId == buff.m_casterId) is { } own)
        {
            own.m_lifeTime = Math.Min(own.m_lifeTime + own.m_configTime / 1000f, own.m_configMaxTime / 1000f);
            own.LayoutNumChange(Math.Min(own.m_layoutNum + 1, own.m_layoutMax));
            own.m_shieldValue = Math.Max(own.m_shieldValue, buff.FullShield);
            return own;
        }
        if (buff.m_diffCasterKeep) return CheckAdd(buff);
        var old = related[0];
        if (buff.m_replace || old.m_level < buff.m_level)
        {
            DeleteBuff(old, isReplaced: true);
            return CheckAdd(buff);
        }
        if (old.m_level == buff.m_level)
            (old.m_lifeTime, old.m_shieldValue) = (Math.Max(old.m_lifeTime, buff.m_lifeTime), Math.Max(old.m_shieldValue, buff.FullShield));
        return old;
    }

    // Repeated stuns get shorter and shorter.
    private void CalcBuffLifeTime(BuffInstance buff)
    {
        if (buff.m_typeSubclass != EBuffTypeSubclass.HardControl) return;
        if (!_life.Reduces.TryGetValue((int)buff.m_typeMinSubclass, out var window)) _life.Reduces[(int)buff.m_typeMinSubclass] = new BuffReduce();
        else if (window.isFree()) window.InitParam();
        else buff.m_lifeTime /= window.AddCount();
    }

    private BuffInstance CheckAdd(BuffInstance buff)
    {
        if (_life.Buffs.Count >= BuffManager.BuffTotalLimit && _life.Buffs.MinBy(other => other.m_priority) is { } least
            && least.m_priority < buff.m_priority)
            DeleteBuff(least);
        _life.Buffs.Add(buff);
        buff.ActiveBuff();
        BattleUIManager.Instance.OnAddBuff(buff);
        return buff;
    }

    /// <param name="isReplaced">Another buff lends the same again at once.</param>
    public void DeleteBuff(BuffInstance buff, bool isReplaced = false)
    {
        // Removed first, so that whatever its end triggers no longer finds it.
        if (_life.Buffs.Remove(buff)) End(buff, isReplaced: isReplaced);
    }

    // All at once, so that none of them comes back for a moment when another one ends.
    private void DeleteBuffs(Predicate<BuffInstance> which, bool isCleared = false)
    {
        var ended = _life.Buffs.FindAll(which);
        _life.Buffs.RemoveAll(which);
        for (var i = ended.Count - 1; i >= 0; i--) End(ended[i], isCleared);
    }

    private void End(BuffInstance buff, bool isCleared = false, bool isReplaced = false)
    {
        BattleUIManager.Instance.OnDeleteBuff(buff);
        foreach (var effect in buff.m_vfxIdList) VFXManager.Instance.Remove(effect);
        buff.m_vfxIdList.Clear();
        buff.ReleaseBuffEffect(isCleared, isReplaced);
        if (isCleared || isReplaced) return;
        // What the buff has lent is lost again.
        if (buff.GetAttributeValue(CharacterBattleAttribute.MaxHp) > 0 && BattleHp > MaxHP) SetBattleHP(MaxHP, HPUpdateType.Buff);
        if (buff.GetAttributeValue(CharacterBattleAttribute.MaxHolyShield) > 0 && BattleHolyShield > MaxHolyShield)
            SetBattleHolyShield(MaxHolyShield);
    }

    public void DeleteBuff(ulong id)
    {
        if (GetBuff(id) is { } buff) DeleteBuff(buff);
    }

    public void DeleteBuffWithType(EBuffEffectType type) => DeleteBuffs(buff => buff.m_effectType == type);

    public void ClearBuff()
    {
        DeleteBuffs(static _ => true, isCleared: true);
        WaitServerBuffID = 0;
    }

    protected void UpdateBuff(float dt)
    {
        for (var i = _life.Buffs.Count - 1; i >= 0; i--)
        {
            // The end of one buff may have removed others.
            if (i >= _life.Buffs.Count) continue;
            var buff = _life.Buffs[i];
            buff.Update(dt);
            if (buff.CanDestroy && (RunsBuffs || IsSpentShape(buff)))
                BuffManager.Instance.DeleteLocalBuff(m_code, buff.m_instanceID);
        }
        if (_life.Reduces.Count == 0 || !RunsBuffs) return;
        foreach (var window in _life.Reduces.Values) window.UpdateCount(dt);
    }

    // On the server's maps the server ends buffs; only the shape of a finishing skill expires on the client.
    private static bool IsSpentShape(BuffInstance buff) =>
        buff.m_effectType == EBuffEffectType.ChangeShape && TransformModelData.Get(buff.m_effectParam)?.IsXP == 1;

    public void UpdateBuff(GS2U_UpdateBuff buffMsg) => GetBuff(buffMsg.m_id)?.Take(buffMsg);

    public BuffInstance? GetBuff(ulong id)
    {
        foreach (var buff in _life.Buffs)
            if (buff.m_instanceID == id) return buff;
        return null;
    }

    /// <param name="configID">The row of the buff, not its instance.</param>
    public BuffInstance? GetBuff(uint configID) => configID <= int.MaxValue ? GetBuffWithConfig((int)configID) : null;

    public BuffInstance? GetBuffWithConfig(int id)
    {
        foreach (var buff in _life.Buffs)
            if (buff.m_buffId == id) return buff;
        return null;
    }

    public BuffInstance? GetBuff(EBuffEffectType type)
    {
        foreach (var buff in _life.Buffs)
            if (buff.m_effectType == type) return buff;
        return null;
    }

    public bool GetBuffWithType(int type) => GetBuff((EBuffEffectType)type) != null;

    /// <summary>Applies the shape of the latest buff again.</summary>
    public void ReplayShapeBuff() => _life.Buffs.FindLast(static buff => buff.m_effectType == EBuffEffectType.ChangeShape)?.CreateBuffEffect();

    /// <summary>What would happen if the character gave itself this buff.</summary>
    /// <returns>
    /// 0 nothing special, 1 it would last too long, 2 it would be extended, 3 it would replace a weaker one, 4 it would replace an equal one.
    /// </returns>
    public int CheckAdd(int buffID, int count = 1)
    {
        if (BuffBaseData.Get(buffID) is not { } row) return 0;
        if (OwnBuff(buffID) is { } own && row.TimePara != null)
        {
            var fixType = row.BuffType is [_, _, var type, ..] ? type : 0;
            var tooLong = BuffManager.Instance.FixTimePara(fixType, row.TimePara) is [var time, var longest, ..]
                && own.m_lifeTime * 1000 + (float)count * time > longest;
            return tooLong ? 1 : 2;
        }
        if (BuffOfGroup(row) is not { m_replace: true } other) return 0;
        return other.m_level < row.level ? 3 : 4;
    }

    /// <summary>The buff that this one would replace.</summary>
    public BuffInstance? GetReplaceBuff(int buffID)
    {
        if (BuffBaseData.Get(buffID) is not { } row || OwnBuff(buffID) != null && row.TimePara != null) return null;
        return BuffOfGroup(row) is { m_replace: true } other ? other : null;
    }

    private BuffInstance? OwnBuff(int id) => _life.Buffs.Find(buff => buff.m_buffId == id && buff.m_casterId == m_code);
    private BuffInstance? BuffOfGroup(BuffBaseData row) => row.groupID == 0 ? null : _life.Buffs.Find(buff => buff.m_groupID == row.groupID);

    /// <summary>The sum of all buffs' effects on a property.</summary>
    public long GetBuffAttribute(CharacterBattleAttribute type)
    {
        long sum = 0;
        foreach (var buff in _life.Buffs) sum += buff.GetAttributeValue(type);
        return sum;
    }

    /// <summary>Seconds that buffs add to a skill's cool-down.</summary>
    public float GetSkillCDFix(uint skill)
    {
        float sum = 0;
        foreach (var buff in _life.Buffs) sum += buff.GetSkillCDFix(skill);
        return sum;
    }

    public double GetBuffDamagePlus() => _life.Buffs.Sum(static buff => (double)buff.GetDamagePlus());

    /// <summary>The damage that remains after shields. The combat rules already subtract them, so this returns all of it.</summary>
    public ulong GetAbsorbDamage(ulong damage) => damage;

    /// <summary>The damage reflected to the attacker; no buff reflects any.</summary>
    public ulong GetReboundDamage(ulong damage) => 0;
}
