using Network.Messages;
using VeRazov;

namespace Mirad;

/// <summary>
/// Adds and removes all buffs: on the server's messages, or by itself where the client runs the fight. A buff that
/// comes before its holder waits for it.
/// </summary>
public sealed partial class BuffManager : Singleton<BuffManager>
{
    private readonly List<BuffInstance> m_cachedBuffInstance = [];
    private static ulong InstanceIdGen = 100;

    // A buff may bring others, which bring more; a row that leads back to itself would never end.
    private const int MostGifts = 100;
    private int _gifts;

    /// <summary>The maximum number of buffs on a character; beyond it, weaker ones are removed.</summary>
    public static int BuffTotalLimit { get; private set; } = 100;

    public static ulong GenInstanceId() => ++InstanceIdGen;

    public override void Initialize()
    {
        if (globalSetupData.Get("BuffNum1") is { } good && globalSetupData.Get("BuffNum2") is { } bad)
            BuffTotalLimit = good.Param + bad.Param;
    }

    private static Character? Find(ulong code) => GameSceneManager.Instance.FindEntity(code) as Character;

    /// <summary>All buffs of one holder.</summary>
    public void CreateBuff(ObjectBuffInfo buff)
    {
        foreach (var each in buff.m_buffs ?? [])
        {
            CreateBuff(new GS2U_AddBuff
            {
                m_id = each.m_id, m_actor_id = buff.m_objectId, m_caster_id = each.m_caster_id, m_buff_data_id = each.m_buff_data_id,
                m_allValidTime = each.m_allValidTime, m_remainTriggerCount = each.m_remainTriggerCount, m_layoutNum = each.m_layoutNum,
            });
        }
    }

    public void CreateBuff(GS2U_AddBuff msg)
    {
        if (BuffBaseData.Get(msg.m_buff_data_id) == null) return;
        var holder = Find(msg.m_actor_id);
        if (holder == null) CacheBuff(Make(msg));
        else if (!Confirms(holder, msg)) Give(holder, Make(msg));
    }

    // The holder may already have given itself this buff when it used the skill; then the server's values replace the temporary ones.
    private static bool Confirms(Character holder, GS2U_AddBuff msg)
    {
        if (holder.WaitServerBuffID != msg.m_buff_data_id) return false;
        holder.WaitServerBuffID = 0;
        if (holder.GetBuffWithConfig(msg.m_buff_data_id) is not { m_effectType: EBuffEffectType.ChangeShape } own) return false;
        (own.m_instanceID, own.m_lifeTime) = (msg.m_id, msg.m_allValidTime);
        return true;
    }

    private static BuffInstance Make(GS2U_AddBuff msg) => new()
    {
        m_instanceID = msg.m_id, m_targetId = msg.m_actor_id, m_casterId = msg.m_caster_id, m_buffId = msg.m_buff_data_id,
        m_lifeTime = msg.m_allValidTime, m_layoutNum = msg.m_layoutNum, m_remainTriggerCount = msg.m_remainTriggerCount,
    };

    private static void Give(Character holder, BuffInstance buff)
    {
        if (holder.GetBuff(buff.m_instanceID) != null) return;
        // The server's counts override the initial values from the table.
        var (layers, triggers) = (buff.m_layoutNum, buff.m_remainTriggerCount);
        buff.m_target = holder;
        buff.InitInstance();
        (buff.m_layoutNum, buff.m_remainTriggerCount) = (layers, triggers);
        holder.AddBuff(buff);
        Show(holder, buff.m_buffId, layers, true);
    }

    private static void Show(Character holder, int buff, int layers, bool added)
    {
        if (BuffBaseData.Get(buff) is { } row) HUDHelper.UpdateHUDBuffVisual(holder, row, layers, added);
    }

    public void UpdateBuff(GS2U_UpdateBuff msg)
    {
        if (Find(msg.m_actor_id) is not { } holder)
        {
            foreach (var buff in m_cachedBuffInstance)
                if (buff.m_instanceID == msg.m_id) buff.Take(msg);
            return;
        }
        holder.UpdateBuff(msg);
        Show(holder, msg.m_buff_data_id, msg.m_layoutNum, true);
    }

    public void DeleteBuff(GS2U_DelBuff msg)
    {
        if (Find(msg.m_actor_id) is not { } holder)
        {
            DeleteCachedBuff(msg);
            return;
        }
        holder.DeleteBuff(msg.m_id);
        Show(holder, msg.m_buff_data_id, 0, false);
    }

    private void CacheBuff(BuffInstance buff) => m_cachedBuffInstance.Add(buff);

    private void DeleteCachedBuff(GS2U_DelBuff msg) => m_cachedBuffInstance.RemoveAll(buff => buff.m_instanceID == msg.m_id);

    /// <summary>Adds the buffs that were waiting for a new character.</summary>
    public void HandleCharacterCachedBuff(Character character)
    {
        // While its record is still being read nobody finds it, and the rest of the record would undo what the buffs do.
        if (Find(character.code) != character) return;
        for (var i = 0; i < m_cachedBuffInstance.Count;)
        {
            var buff = m_cachedBuffInstance[i];
            if (buff.m_targetId != character.code)
            {
                i++;
                continue;
            }
            m_cachedBuffInstance.RemoveAt(i);
            Give(character, buff);
        }
    }

    public void RemoveBuffCache(ulong holder) => m_cachedBuffInstance.RemoveAll(buff => buff.m_targetId == holder);

    public void ReleaseCachedBuffInstance() => m_cachedBuffInstance.Clear();

    /// <summary>Adds a buff without the server. A character with full resistance doesn't get it.</summary>
    public void AddLocalBuff(ulong actor, ulong caster, int buffid)
    {
        if (Find(actor) is not { } holder || Find(caster) is not { } giver || BuffBaseData.Get(buffid) is not { } row)
            return;
        var time = FixBuffLifeTime(row, giver, holder);
        if (row.TimePara is [not 0, ..] && time == 0) return;
        var buff = new BuffInstance
        {
            m_instanceID = GenInstanceId(), m_buffId = buffid, m_lifeTime = time / 1000, m_casterId = caster, m_target = holder,
            m_targetId = holder.code, IsLocal = true,
        };
        buff.InitInstance();
        if (++_gifts > MostGifts)
        {
            if (_gifts == MostGifts + 1) Log.Error($"Buff {buffid} isn't given: {MostGifts} have already come of one.");
            return;
        }
        var isFirst = _gifts == 1;
        try
        {
            holder.AddBuff(buff);
        }
        finally
        {
            if (isFirst) _gifts = 0;
        }
    }

    public void DeleteLocalBuff(ulong targetID, int buffID)
    {
        if (Find(targetID) is { } holder) Delete(holder, holder.GetBuffWithConfig(buffID));
    }

    public void DeleteLocalBuff(ulong targetID, ulong id)
    {
        if (Find(targetID) is { } holder) Delete(holder, holder.GetBuff(id));
    }

    private static void Delete(Character holder, BuffInstance? buff)
    {
        if (buff == null) return;
        holder.DeleteBuff(buff);
        Show(holder, buff.m_buffId, 0, false);
    }

    /// <summary>Ends a shape that a buff has given.</summary>
    public void DeleteLocalBuff_TransformID(Character holder, uint transformID)
    {
        if (!GameSceneManager.Instance.isLocalMode) return;
        foreach (var buff in holder.BuffList.FindAll(buff => buff.m_effectType == EBuffEffectType.ChangeShape && buff.m_effectParam == transformID))
            Delete(holder, buff);
    }
}
