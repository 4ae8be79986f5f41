using System.Collections;
using Common;
using Mirad;
using UniCinematic;

namespace VeRazov;

// The short cinematics of bosses: entrance, escape and death. All monsters of a kind share them. A missing one is skipped, and what follows it
// happens at once.
public partial class Monster
{
    private const int PanelsBehindCinematics = 20;
    private const int DeathKeyFactor = 65537;

    /// <summary>Loads the cinematics of a kind of monster while its map loads.</summary>
    public static void PreloadCinematics(MonsterBaseData kind)
    {
        CacheDeadCinematic(kind);
        if (!string.IsNullOrEmpty(kind.BornCinematicsPath) || !string.IsNullOrEmpty(Scene.mapsettingData?.FinishCinematic))
            CacheMapCinematic(kind.ID);
    }

    protected virtual bool LoadBornCinematic() => !Scene.isLocalMode && CacheMapCinematic(dataId);

    private bool LoadDeadCinematic() => MonsterBaseData is { } kind && CacheDeadCinematic(kind);

    private static int DeathKeyOf(int kind) => unchecked(kind * DeathKeyFactor);

    private static bool CacheMapCinematic(int kind) => Cache(kind, "Cinematics/" + Scene.mapsettingData?.CinematicBin);

    private static bool CacheDeadCinematic(MonsterBaseData kind) =>
        !string.IsNullOrEmpty(kind.DeadCinematicsPath) && ModelData.Get(kind.Model)?.Model is { Length: > 0 } model
        && Cache(DeathKeyOf(kind.ID), $"Cinematics/{model[(model.IndexOf('/') + 1)..]}_cinematic.byte");

    private static bool Cache(int key, string file)
    {
        var cinematics = new PrivateCinematic();
        if (!cinematics.LoadCinematic(ResourcesUtils.GetAssetRealPath(file))) return false;
        PrivateCinematic.CachePrivateCinematic(key, cinematics);
        return true;
    }

    /// <summary>Plays one of the cinematics that the kind shares. If another monster is using it, that playback is ended first.</summary>
    private bool PlayShared(int key, string name, CinematicCallFunction start, CinematicCallFunction end, bool cameraBindHost)
    {
        if (PrivateCinematic.GetPrivateCinematic(key) is not { } cinematics) return false;
        StopCinematic();
        cinematics.EndCinematic(true);
        var own = _life.Cinematic;
        (cinematics.host, _life.Cinematic) = (this, cinematics);
        if (PlayCinematic(name, start, End, cameraBindHost)) return true;
        _life.Cinematic = own;
        return false;

        void End()
        {
            _life.Cinematic = own;
            end();
        }
    }

    /// <summary>Waits one frame, until the monster is fully set up, and then for its turn.</summary>
    private IEnumerator TryPlayBornCinematicEffect(string cinematicName)
    {
        var self = code;
        yield return null;
        Scene.WhenScreenIsFree(() =>
        {
            if (code == self && transform != null && !IsDead()) Enter(cinematicName);
        });
    }

    private void Enter(string cinematicName)
    {
        var enters = (PrivateCinematic.GetPrivateCinematic(dataId) != null || LoadBornCinematic())
            && PlayShared(dataId, cinematicName, OnEntranceStarts, OnEntranceEnds, false);
        if (!enters)
        {
            SetPosition(_monsterLife.Start, true);
            Listeners.Tell(BirthEndAction);
        }
        else if (IsMonsterBoss() && ModelData.Get(ModelId)?.bornSpeak is { Length: > 0 } roar) SFXManager.Instance.Play2DSound(roar);
    }

    /// <summary>Sets where it stands after its entrance.</summary>
    internal void SetStart(Vector3 place) => _monsterLife.Start = place;

    private void OnEntranceStarts()
    {
        Scene.localPlayer?.BreakSkill();
        Scene.localPlayer?.EndCastLook();
        Scene.localPlayer?.StopCinematic();
        UIManager.Instance.ClearScreen(Holder.Entrance, null, "NewMainMenuPanel");
        HoldForEntrance(true);
    }

    private void OnEntranceEnds()
    {
        SetPosition(_monsterLife.Start, true);
        InitStateAutomat();
        UIManager.Instance.GiveScreenBack(Holder.Entrance);
        HoldForEntrance(false);
        Listeners.Tell(BirthEndAction);
    }

    private void HoldForEntrance(bool holds)
    {
        Scene.StopLoaclCharacterAction(Holder.Entrance, !holds);
        Scene.FightHold.Set(Holder.Entrance, holds);
        Scene.EnableBossBirthShadowEffect(!holds);
        BattleManager.Instance.IsInMonsterBossBirthEffect = holds;
        Scene.CloseDragon3DScene();
        HoldFight(holds);
        SetRender(!holds, -1);
    }

    /// <summary>Plays one of the monster's death cinematics; only once.</summary>
    /// <param name="callBack">Called at the end of the cinematic, or at once if there is none.</param>
    /// <returns>Whether there are death cinematics.</returns>
    public bool TryPlayDeadCinematicEffect(Action? callBack)
    {
        if (MonsterBaseData is not { } row || HasFlag(ECharacterFlag.MonsterBossDeadCinematic)) return false;
        SetFlag(ECharacterFlag.MonsterBossDeadCinematic, true);
        var names = (row.DeadCinematicsPath ?? "").Split('|', StringSplitOptions.RemoveEmptyEntries);
        var isWanted = names.Length > 0 && !GameSettingManager.Instance.HideDeadCinematic;
        if (isWanted && (PrivateCinematic.GetPrivateCinematic(DeathKeyOf(dataId)) != null || LoadDeadCinematic()))
        {
            FallInTurn(names[Dice.Range(0, names.Length)], callBack);
            return true;
        }
        callBack?.Invoke();
        // The map may continue from the end of the cinematic, which the player can hide.
        if (names.Length > 0) GameSig.Dymic.emit_OnFeatureEnd();
        return isWanted;
    }

    private void FallInTurn(string name, Action? callBack)
    {
        // The fall ends the cinematic of the blow, but not the last words that the boss may have spoken at it.
        Scene.localPlayer?.StopCinematic();
        Scene.localPlayer?.Pet?.StopCinematic();
        // What the last blow has done to the picture would change that of the fall.
        Scene.localPlayer?.EndCastLook();
        var life = _monsterLife;
        var drops = life.CanDrop;
        (life.CanDrop, life.AwaitsFall) = (false, true);
        Scene.WhenScreenIsFree(() =>
        {
            life.AwaitsFall = false;
            if (life != _monsterLife || transform == null || !PlayShared(DeathKeyOf(dataId), name, Start, End, true)) Continue();
        });

        void Start()
        {
            Flash();
            UIManager.Instance.ClearScreen(Holder.LastBlow, PanelsBehindCinematics);
            Scene.CloseDragon3DScene();
            HoldFight(true);
        }

        void End()
        {
            UIManager.Instance.GiveScreenBack(Holder.LastBlow);
            Scene.CloseDragon3DScene();
            HoldFight(false);
            Continue();
        }

        void Continue()
        {
            callBack?.Invoke();
            life.CanDrop = drops;
            if (life == _monsterLife) MonsterDrop();
            GameSig.Dymic.emit_OnFeatureEnd();
        }
    }

    /// <summary>Plays the monster's escape.</summary>
    private void TryPlayEscapeRunCinematic(string cinematicName, Action endCall)
    {
        var self = code;
        Scene.WhenScreenIsFree(() =>
        {
            if (code == self && !PlayShared(dataId, cinematicName, Start, End, false)) endCall();
        });

        void Start()
        {
            Scene.localPlayer?.StopCinematic();
            Flash();
            HoldFight(true);
        }

        void End()
        {
            HoldFight(false);
            endCall();
        }
    }

    private void Flash() => Blink([0.2f, 1, 1]);

    /// <summary>Pauses the fight, and lets the player appear in the cinematic.</summary>
    private static void HoldFight(bool holds)
    {
        if (holds) Scene.ClosePhotoPanel();
        Scene.localPlayer?.SetRender(true, holds ? LayerUtils.Cinematic : -1);
        BattleManager.Instance.Pause = holds;
    }

    /// <summary>Loads the cinematics of the monster's great skills.</summary>
    public override void InitPrivateCinematic(string cinematicName)
    {
        if (!Scene.isLocalMode || MonsterBaseData is not { IsCinematics: not 0 } || skillComponent is not { HasCinematicSkill: true } skills)
            return;
        DisposeCinematic();
        _life.Cinematic = new PrivateCinematic(this);
        foreach (var skill in skills.CinematicSkills())
            if (skills.GetSkillProto(skill, 1) is { m_showType: SkillShowType.ActiveSkill } proto)
                _life.Cinematic.LoadCinematic(ResourcesUtils.GetAssetRealPath(proto.m_cinematic));
    }
}
