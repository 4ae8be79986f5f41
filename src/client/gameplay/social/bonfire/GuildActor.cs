using Common;
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A servant at the guild's bonfire. It plays with a skewer, carries a plate to a seat, vanishes and reappears at the fire.</summary>
public sealed class GuildActor : Monster
{
    private const string Hand = "slot_handR01";
    private const int NoSeat = -1;
    private const float Arrived = 0.1f;

    private Transform? plateObject, bbqObject;
    private int standPositionIndex;
    private Vector3 _goal;

    /// <summary>The seat to which it is walking; below 1 for none.</summary>
    public int ElemeSit { get; private set; } = NoSeat;

    public bool IsDelivering => m_stateAutomat?.currentState is SA_ActorSendBBQ;

    private static GuildCampAiManager Camp => GuildCampAiManager.Instance;

    public override bool SetupStateAutomat()
    {
        AddStates(new SA_Birth(), new SA_ActorIdle(), new SA_ActorDead(), new SA_ActorSendBBQ());
        return true;
    }

    // It can't be killed: it enters its death state, in which it disappears, as soon as its current state allows.
    public override bool SA_CheckCondition(StateAutomatState state, int condition) =>
        condition == SA_Condition.Dead ? state is not SA_Birth && state.IsCanTransition(condition) : base.SA_CheckCondition(state, condition);

    protected override void InitCommon(EntityInitInfo baseInfo)
    {
        base.InitCommon(baseInfo);
        BirthEnd += () => RefreshEquip(true);
    }

    public override void SwitchModelLod(int lod) => SwitchModelLodInternal(lod);

    public void SetBirthPositionIndex(int index)
    {
        standPositionIndex = index;
        SetPosition(Camp.GetBirthPosition(index), true);
        LookAtPosition(Camp.GetFirePos());
    }

    public void BirthRandomPosition()
    {
        Camp.BackBirthPosition(standPositionIndex);
        SetBirthPositionIndex(Camp.GetBirthPostionIndex());
    }

    /// <summary>Carries a plate to the closer side of a seat; false when nobody sits there.</summary>
    public bool Eleme(int sit)
    {
        if (Camp.GetTudiStandPos(sit, 1) is not { } left || Camp.GetTudiStandPos(sit, 2) is not { } right) return false;
        var goal = FuncExtend.GetTerrainPosition(GetSqrDistance2d(left) > GetSqrDistance2d(right) ? right : left);
        if (IsDelivering || MoveTo(goal, 0) == null) return true;
        (_goal, ElemeSit) = (goal, sit);
        return true;
    }

    public void CancleEleme()
    {
        if (!IsDelivering) return;
        ElemeSit = NoSeat;
        m_actionController?.StopAction();
    }

    /// <summary>Called when the walk ends, at the seat or elsewhere.</summary>
    internal void EndDelivery()
    {
        HideAllEquip();
        if (ElemeSit > 0 && GetDistance2d(_goal) <= Arrived) Letdownplate(ElemeSit);
        else ElemeSit = NoSeat;
    }

    public void Letdownplate(int sit)
    {
        ElemeSit = 0;
        Camp.GenPlate(sit);
    }

    /// <param name="show">Hold the skewer; otherwise the plate.</param>
    public void RefreshEquip(bool show)
    {
        if (show) ShowBBQ();
        else ShowPlate();
    }

    public void ShowBBQ() => Hold(ref bbqObject, Camp.Shaokao_tudi_modle_BBQ);
    public void ShowPlate() => Hold(ref plateObject, Camp.Shaokao_tudi_modle_Plate);

    public void HideAllEquip()
    {
        HidePlate();
        HideBBQ();
    }

    public void HidePlate() => plateObject.OrNull()?.GameObject.SetActive(false);

    public void HideBBQ() => bbqObject.OrNull()?.GameObject.SetActive(false);

    private void Hold(ref Transform? thing, int model)
    {
        HideAllEquip();
        if (thing == null && (thing = GuildCampAiManager.LoadWeapon(model)) == null)
        {
            Log.Error($"加载烧烤模型失败{model}"); // "Loading the barbecue model failed"
            return;
        }
        thing.SetParent(GetSlot(Hand), false);
        KivoUtils.Reset(thing);
        thing.GameObject.SetActive(true);
    }

    // Unlike other monsters it isn't pooled.
    public override void Uninitialize()
    {
        GameAssetsLoader.Unload(ref plateObject, false);
        GameAssetsLoader.Unload(ref bbqObject, false);
        UninitializeObject();
    }
}
