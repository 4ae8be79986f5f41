/*
 * Turns a map's trigger rules and the monster's special skills into listeners on events.
 * InitAITrigger hands Follow to each matching rule; Follow parses the numbers and picks a helper
 * such as Once, AtHealth, AtPoint or AfterTalk, whose Listen unsubscribes itself before it acts.
 * Giving up is the longest path: GiveUpAt raises the health, Surrender changes the camp, Rise
 * starts the talk and LeaveTreasure drops the items and settles the map. MaxHP and m_code have to
 * be set before rules are registered, because the helpers read them at once.
 */
using System.Globalization;
using Common;
using MapElement;
using Mirad;
using ZuzOzidi;

namespace VeRazov;

// On maps run by the client, triggers tell monsters how to react to events. Nearly every trigger fires only once.
public partial class Monster
{
    private const int HealthSkill = 1, DeathSkill = 3, TeamGuide = 6070;
    private const float Vanishing = 0.5f, Settling = 1, Rising = 1;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    /// <summary>Picks the map's triggers that are meant for this monster.</summary>
    public void InitAITrigger(SceneObject[]? sceneObjects)
    {
        if (!Scene.isLocalMode || IsDead()) return;
        foreach (var element in sceneObjects ?? [])
        {
            // The trigger names a character id, from which the code is generated that m_code is
            // compared with.
            if (element is not AITrigger rules || CharacterUtils.GenerateCode(rules.m_characterID, ObjectType.Monster) != m_code)
                continue;
            foreach (var rule in rules.m_data) rule.SetUp(Follow, rules.m_id);
        }
    }

    // Numbers are parsed here, so that an invalid one is reported when the map loads and not during the fight.
    private void Follow(AITriggerData rule)
    {
        // Select is lazy, so ToList is what makes the parsing happen here. "12|30" gives 12 and
        // 30, and an empty parameter gives an empty list.
        var ids = rule.param.Length == 0 ? [] : rule.param.Split('|').Select(Number).ToList();
        switch (rule.type)
        {
            case EAITriggerType.BrithTalk: Once(Talk, act => BirthEnd += act, act => BirthEnd -= act); break;
            case EAITriggerType.BrithAnimationEnd: Once(Activate, act => BirthEnd += act, act => BirthEnd -= act); break;
            case EAITriggerType.DeleteActiveTrigger: Once(Activate, act => DeleteCallBack += act, act => DeleteCallBack -= act); break;
            case EAITriggerType.WithHpAddSkill: AtShare(() => ids.ForEach(AddSkill)); break;
            case EAITriggerType.WithHpCutScene: AtShare(Talk); break;
            case EAITriggerType.WithHpCinema: AtShare(() => ids.ForEach(Scene.ActiveCinema)); break;
            case EAITriggerType.WithHpActiveTrigger: AtShare(Activate); break;
            case EAITriggerType.WithHpAddGuidePlayer: AtShare(() => ids.ForEach(BattleManager.Instance.CreateGuidePlayer)); break;
            case EAITriggerType.WithHpActiveTeamUI:
                float share = Number(rule.active);
                // While an XP skill is playing, the condition fails and the listener stays, so a
                // later change of health can still show the guide.
                AtHealth(health => Share(health) <= share && !IsPlayerInXPSkill, () => CSGuideManager.Instance.ShowGuide(TeamGuide));
                break;
            case EAITriggerType.SkillEndTalk: AfterSkill((uint)Number(rule.active), Talk); break;
            case EAITriggerType.WayPointActiveTrigger: AtPoint(Number(rule.active), Activate); break;
            // Needs at least three numbers. With fewer the rule matches no case and is ignored;
            // numbers after the third aren't used.
            case EAITriggerType.WayPointInBattle when ids is [var time, var hp, var barrier, ..]:
                var point = Number(rule.active);
                AtPoint(point, () => MakeStand(point, time, hp, barrier));
                break;
            case EAITriggerType.FeatureEndTrigger: AfterCinematic(Activate); break;
            case EAITriggerType.WithHpGiveUp: GiveUpAt(Number(rule.active), ids, Talk); break;
            case EAITriggerType.WithHpRun: RunAt(Number(rule.active), ids, Talk); break;
        }

        void Talk() => Scene.DoWaitDialogue(ids);
        void Activate() => ids.ForEach(Scene.ActiveTrigger);
        // Parses the percentage before it subscribes. With a limit of 30 and a MaxHP of 2000, a
        // health of 600 gives 30 and acts, while 620 gives 31 and keeps waiting.
        void AtShare(Action act)
        {
            float limit = Number(rule.active);
            AtHealth(health => Share(health) <= limit, act);
        }
    }

    private static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>
    /// Uses MaxHP as it is at the time of the call, so after GiveUpAt the percentages refer to the
    /// raised maximum. The cast keeps the division from dropping the fraction.
    /// </summary>
    private float Share(long health) => (float)health / MaxHP * 100;

    private static bool IsPlayerInXPSkill => Scene.localPlayer?.CurrentSkill?.SkillDef?.m_showType == SkillShowType.XPSkill;

    /// <summary>
    /// C# can't pass an event as a value, so the caller gives one lambda that subscribes and one
    /// that unsubscribes; both must name the same event. Listen removes itself first, so that act
    /// can raise the event again without being run twice.
    /// </summary>
    private static void Once(Action act, Action<Action> add, Action<Action> remove)
    {
        add(Listen);

        void Listen()
        {
            remove(Listen);
            act();
        }
    }

    /// <summary>Acts when the health is about to change to a matching value.</summary>
    private void AtHealth(Func<long, bool> fits, Action act)
    {
        HPUpdate += Listen;

        void Listen(long health, HPUpdateType type)
        {
            if (!fits(health)) return;
            HPUpdate -= Listen;
            act();
        }
    }

    private void AtPoint(int point, Action act)
    {
        ReachWayPoint += Listen;

        void Listen(int reached)
        {
            // Other waypoints leave the listener in place until the right one is reached.
            if (reached != point) return;
            ReachWayPoint -= Listen;
            act();
        }
    }

    private void AfterSkill(uint skill, Action act)
    {
        SkillEnd += Listen;

        void Listen(uint ended)
        {
            if (ended != skill) return;
            SkillEnd -= Listen;
            act();
        }
    }

    private static void AfterCinematic(Action act)
    {
        // This signal belongs to the whole game and carries no argument, so the first feature that
        // ends after the registration counts, whichever it is.
        GameSig.Dymic.slot_OnFeatureEnd += Listen;

        void Listen()
        {
            GameSig.Dymic.slot_OnFeatureEnd -= Listen;
            act();
        }
    }

    // What follows the words also has to follow when a map's author has none.
    private static bool HasWords(List<int> dialogues) => dialogues is [.., >= 0];

    /// <summary>Acts after the last of these dialogues, unless the pooled object has become another monster by then.</summary>
    private void AfterTalk(List<int> dialogues, Action act)
    {
        // For the dialogues 5, 6 and 7 only the end of 7 counts. An empty list or a negative last
        // id subscribes nothing, so the caller has to start the act in another way; HasWords tells
        // it when.
        if (dialogues is not [.., >= 0 and var last]) return;
        var monster = m_code;
        GameSig.Dymic.slot_OnTalkEnd += Listen;

        void Listen(uint ended)
        {
            if (ended != last) return;
            // The listener is removed even if the object has become another monster; only the act
            // is left out then.
            GameSig.Dymic.slot_OnTalkEnd -= Listen;
            if (m_code == monster) act();
        }
    }

    /// <summary>Makes the monster surrender at this percentage. Its health is raised, so that the player still deals the usual damage.</summary>
    private void GiveUpAt(int percent, List<int> dialogues, Action talk)
    {
        // 100 would make the divisor below zero-valued, and more would make it negative.
        if (percent is < 0 or > 99)
            throw new FormatException($"{percent} % is no share of its health that a monster can give up at.");
        // With a MaxHP of 1000 and 50 percent, 1000 / 0.5 - 1000 gives 1000 extra health. The
        // maximum becomes 2000 and the monster gives up at 1000, so the player still has to take
        // away 1000.
        _monsterLife.GiveUpHP = (long)(MaxHP / (1 - percent / 100f)) - MaxHP;
        MaxHP += _monsterLife.GiveUpHP;
        SetBattleHP(BattleHp + _monsterLife.GiveUpHP, HPUpdateType.Normal);
        // Registered after the health was raised, so that raising it can't count as reaching the
        // limit.
        AtHealth(health => health <= _monsterLife.GiveUpHP, Surrender);
        // LeaveTreasure is reached in one of two ways. With words, Rise starts the talk and
        // AfterTalk below waits for its end; without words, AfterTalk subscribes nothing and Rise
        // calls LeaveTreasure itself.
        Once(() => Rise(HasWords(dialogues) ? talk : LeaveTreasure), act => Revive += act, act => Revive -= act);
        AfterTalk(dialogues, LeaveTreasure);
        BattleUIManager.Instance.StartCompared(this, percent);
    }

    private void Surrender()
    {
        SetFlag(ECharacterFlag.Invincible, true);
        // Dropping is forbidden before the death is triggered, and LeaveTreasure allows it again
        // just before it calls MonsterDrop.
        _monsterLife.CanDrop = false;
        CombatUtils.TriggerDead(this, Scene.localPlayer);
        // Joins the camp of the local player, or camp 0 without one. The property has to be set
        // before the scene is told of the change.
        SetBaseProp(CharacterBaseAttribute.Camp, Scene.localPlayer?.CampId ?? 0);
        Scene.CampChange(this);
        BattleUIManager.Instance.UpdateBossState();
    }

    private void Rise(Action talk)
    {
        GameSig.Monster.emit_MonsterEntityInited(this);
        KivoUtils.WaitDo(() =>
        {
            // The map is checked after the wait, because the player may have left it in the
            // meantime.
            if (Scene.currentMapAI == EMapAI.NormalMain) talk();
        }, Rising);
    }

    /// <summary>
    /// Runs in two waits, one before the monster is hidden and one before the drop and the
    /// settlement. The pooled object may be reused during either, so m_code is compared after both.
    /// </summary>
    private void LeaveTreasure()
    {
        var monster = m_code;
        VFXManager.Instance.Play("common/Fx_Common_chuansong", position);
        KivoUtils.WaitDo(() =>
        {
            if (m_code != monster) return;
            VFXManager.Instance.Play("common/Fx_Common_baoxiang", position);
            SetRender(false, -1);
            KivoUtils.WaitDo(() =>
            {
                if (m_code != monster) return;
                _monsterLife.CanDrop = true;
                MonsterDrop();
                Scene.EnableSceneTip(false);
                Dead();
                Scene.StartSettleFlow();
            }, Settling);
        }, Vanishing);
    }

    private void RunAt(int percent, List<int> dialogues, Action talk)
    {
        // The limit is fixed at registration: 25 percent of a MaxHP of 1000 is 250, even if MaxHP
        // changes later.
        var limit = (long)(percent / 100f * MaxHP);
        // A blow that leaves no health doesn't start the escape. Without words the monster runs at
        // once; otherwise AfterTalk makes it run when the last dialogue ends.
        AtHealth(health => health > 0 && health <= limit, HasWords(dialogues) ? talk : Run);
        AfterTalk(dialogues, Run);

        void Run() => CurAI?.Escape(true);
    }

    private void MakeStand(int point, int time, int hp, int barrier)
    {
        BattleManager.Instance.UpdateStarCondition(EStarType.BeforeThePoint, 0);
        BattleUIManager.Instance.StartCounterAttack(point + 1);
        CurAI?.Escape(false);
        CurAI?.InCounterAttack(time, point, hp, barrier);
    }

    /// <summary>Adds the skills that the monster gets when its health is low, or when it dies.</summary>
    public void InitSpecialSkill()
    {
        if (!Scene.isLocalMode) return;
        foreach (var entry in MonsterBaseData?.SpecialSkills ?? [])
        {
            // Only entries of exactly five numbers are used, and the last two are ignored here.
            if (entry is not [var kind, var share, var skill, _, _]) continue;
            // The share is in ten-thousandths: 3000 means that the skill is added at 30 percent of
            // MaxHP or less.
            if (kind == HealthSkill) AtHealth(health => (float)health / MaxHP <= share / 10000f, () => AddSkill(skill));
            else if (kind == DeathSkill) Once(() => AddSkill(skill), act => DeadCallBack += act, act => DeadCallBack -= act);
        }
    }

    private void AddSkill(int id)
    {
        // Without a skill component, or when it returns no skill, there is nothing to index or
        // preload.
        if (m_skillComponent?.AddSkill((uint)id, 1) is not { } skill) return;
        // Skills of other show types get no index, but are still preloaded below.
        if (skill.m_showType == SkillShowType.ActiveSkill) m_skillComponent.InitSkillIndex(skill.m_id, SkillIndex.Active1);
        else if (skill.m_showType == SkillShowType.BaseSkill) m_skillComponent.InitSkillIndex(skill.m_id, SkillIndex.Base);
        m_skillComponent.PreloadSkill(skill.m_id, true, 0);
        if (!string.IsNullOrEmpty(skill.m_cinematic)) InitPrivateCinematic("");
    }
}
