using Mirad;
using Mirad.Engine;
using Network.Messages;

namespace VeRazov;

// Death, drops and revival.
public partial class Character
{
    protected partial class Life
    {
        public bool SpecDead;
        public string KillerName = "";
        public List<DropObject> Drops = [];
    }

    /// <summary>The name of its last killer; empty for none.</summary>
    public string KillerName => _life.KillerName;

    /// <summary>Also true for a character that isn't in use.</summary>
    public override bool IsDead() =>
        m_code == 0 || HasFlag(ECharacterFlag.Dead | ECharacterFlag.DeadFinish | ECharacterFlag.WillDead);

    /// <summary>The character has been killed. Its states play the death, and finally call <see cref="Dead"/>.</summary>
    public virtual void HandleDeadMsg(GS2U_Dead deadMsg)
    {
        _life.Attacker = deadMsg.m_killerCode;
        _life.KillerName = deadMsg.m_killerName ?? "";
        SetFlag(ECharacterFlag.Dead, true);
        SetDead();
        if (IsLocalPlayer()) ForgetAttackers();
        else if (IsRemotePlayer()) GameSceneManager.Instance.DeleteFightBackShowListById(m_code);
    }

    private void ForgetAttackers()
    {
        if (_life.FightBackShowList.Count == 0) return;
        BattleUIManager.Instance.ClearFightBackShowList();
        _life.FightBackShowList.Clear();
        BattleUIManager.Instance.RefeshBeatBackPanel();
    }

    public virtual bool SetDead()
    {
        BreakSkill();
        skillComponent?.SkillCache.ClearSkill();
        // Others can have what it was still to collect. What has begun ends with its state.
        if (!IsInState(EntityState.MoveBreak)) CheckCollectionState();
        GameSig.Scene.emit_CharacterDead(this, null);
        PlayDeadSpeak();
        return true;
    }

    protected void PlayDeadSpeak()
    {
        if (!IsMonsterBoss() || ModelData.Get(ModelId) is not { dieSpeak.Length: > 0 } model) return;
        BattleManager.Instance.SetBossSpeak(SFXManager.Instance.Play2DSound(model.dieSpeak));
    }

    /// <summary>Completes a death after its animation.</summary>
    public override void Dead()
    {
        Listeners.Tell(_listeners.Dead);
        StopCinematic();
        SetFlag(ECharacterFlag.DeadFinish, true);
        GameSig.Scene.emit_CharacterDeadFinish(this);
        if (!IsLocalPlayer())
        {
            SetRender(false, -1);
            Listeners.Tell(_listeners.Delete);
        }
        EnableWingVisual(false);
    }

    public virtual void OnRevive()
    {
        BreakSkill();
        ResetFlag();
        _life.SpecDead = false;
        InitStateAutomat();
        if (IsMonsterBoss()) SetHardControl(EHardControlType.StandUp, true);
        m_actionController?.StopAction();
        AIControl?.Reset();
        HUDManager.Instance.AddHUD(this);
        EnableWingVisual(true);
        IsBattleState = false;
        _life.Gravestone = 0;
        if (_life.NextShape != 0) TransformID = _life.NextShape;
        else UpdateTransformBody();
        Listeners.Tell(_listeners.Revive);
    }

    public virtual void LieDown() { }

    public List<DropObject> DropObjects { get => _life.Drops; set => _life.Drops = value; }

    /// <summary>Adds an item that drops when the character dies.</summary>
    public void AddDrop(DropObject drop) => _life.Drops.Add(drop);

    protected virtual float GetDropRadius() => 1;

    /// <summary>Drops its items on the ground around it.</summary>
    protected void Drop()
    {
        if (_life.Drops.Count == 0) return;
        var places = DropManager.Instance.GetDropPos(_life.Drops.Count, position2d, GetFacingDirection2d(), GetDropRadius());
        DropManager.Instance.DropItem(m_code, _life.Drops, places);
        _life.Drops.Clear();
        ListPool<Vector2>.Release(places);
    }

    public bool SpecDead { get => _life.SpecDead; set => _life.SpecDead = value; }
}
