/*
 * Connects the rules of a map with the events of the game. LoadLocalPlayerTrigger passes each rule
 * through Hook, which subscribes to the event that fits the rule's type. When the condition is
 * met, the rule activates other triggers, starts a talk or adds buffs. Each subscription also
 * leaves its removal in _unhookPlayerRules, which UnhookPlayerRules runs when the rules are to
 * end.
 */
using System.Globalization;
using MapElement;
using VeRazov;

namespace Mirad;

// The map's rules for the player: an event happens, and triggers an action.
public partial class GameSceneManager
{
    private const int GuideBuff = 30001, GuideBuffPoint = 3100, GuideTalkPoint = 3029;
    private const string GuideTalk = "30236";

    /// <summary>
    /// Collects one removal for each subscription; null while nothing is hooked.
    /// </summary>
    private Action? _unhookPlayerRules;

    public void LoadLocalPlayerTrigger(AITrigger trigger)
    {
        // The rules are bound to this player object, so without a local player none is hooked.
        if (localPlayer is not { } player) return;
        foreach (var rule in trigger.m_data) rule.SetUp(rule => Hook(player, rule), trigger.m_id);
    }

    private void Hook(LocalPlayer player, AITriggerData rule)
    {
        var talk = GameSig.Dymic;
        // Numbers are parsed here, so that an invalid one is reported when the map loads and not at each change of the player's health.
        var ids = Ids(rule.param);
        // Only the two health rules have a percentage in this field. For other types it can be
        // text, such as the name of a cinematic, which would make the parser throw.
        var share = rule.type is EAITriggerType.WithHpActiveTrigger or EAITriggerType.WithHpAddBuff
            ? uint.Parse(rule.active, CultureInfo.InvariantCulture) : 0;
        switch (rule.type)
        {
            case EAITriggerType.TalkEndActiveTrigger:
                var dialogue = int.Parse(rule.active, CultureInfo.InvariantCulture);
                // A negative number in the rule never matches, whatever talk ends.
                Once<GameSigDef.TalkEnd>(l => talk.slot_OnTalkEnd += l, l => talk.slot_OnTalkEnd -= l,
                    act => id => act(dialogue >= 0 && id == dialogue));
                break;
            case EAITriggerType.CinemaEndTrigger:
                Once<GameSigDef.CinematicEnd>(l => talk.slot_OnCinematicEnd += l, l => talk.slot_OnCinematicEnd -= l,
                    act => name => act(name == rule.active));
                break;
            case EAITriggerType.VideoEndTrigger:
                Once<GameSigDef.VideoEnd>(l => talk.slot_OnVideoEnd += l, l => talk.slot_OnVideoEnd -= l, act => () => act(true));
                break;
            case EAITriggerType.CutsenceUICloseTrigger:
                var scene = GameSig.Scene;
                Once<GameSigDef.CutsenceUIClose>(l => scene.slot_CutsenceUIClose += l, l => scene.slot_CutsenceUIClose -= l, act => () => act(true));
                break;
            case EAITriggerType.WithHpActiveTrigger:
                Once<Action<long, HPUpdateType>>(l => player.HPUpdate += l, l => player.HPUpdate -= l,
                    act => (value, _) => act(IsBelow(value)));
                break;
            case EAITriggerType.StandUpTalk:
                Once<Action>(l => player.StandUp += l, l => player.StandUp -= l, act => () => act(true), () => TalkAfterStandingUp(rule));
                break;
            case EAITriggerType.WithHpAddBuff:
                // Unlike the rules that use Once, this one stays subscribed after it has fired,
                // and adds its buffs at each suitable change until the rules are unhooked.
                player.HPUpdate += BuffWhenLow;
                _unhookPlayerRules += () => player.HPUpdate -= BuffWhenLow;
                break;
        }

        // The cast avoids a division of whole numbers, which would give 0 below full health. With
        // a share of 50 and a maximum of 2000, 1000 gives 50 and holds, while 1001 gives 50.05 and
        // doesn't.
        bool IsBelow(long health) => (float)health / player.MaxHP * 100 <= share;

        void BuffWhenLow(long value, HPUpdateType type)
        {
            // Changes caused by buffs are left out; otherwise a buff added here that changes the
            // health could set off the rule again.
            if (type != HPUpdateType.Buff && IsBelow(value)) AddBuffs(player, ids);
        }

        // Listens to an event until the rule's condition is met, then runs its action.
        void Once<T>(Action<T> add, Action<T> remove, Func<Action<bool>, T> listen, Action? act = null) where T : Delegate
        {
            T? listener = null;
            listener = listen(holds =>
            {
                if (!holds) return;
                // Removed before the action runs, so that an action which raises the same event
                // can't start the rule a second time.
                remove(listener!);
                if (act != null) act();
                else ids.ForEach(ActiveTrigger);
            });
            add(listener);
            // This also runs for a rule that has already fired; removing a listener that is no
            // longer subscribed does nothing.
            _unhookPlayerRules += () => remove(listener);
        }
    }

    // A rule that never fired would otherwise still be active on the next map, and trigger whatever has the same ids there.
    private void UnhookPlayerRules()
    {
        _unhookPlayerRules?.Invoke();
        // Forgets the removals, which would otherwise keep the old player referenced and run again
        // next time.
        _unhookPlayerRules = null;
    }

    private void TalkAfterStandingUp(AITriggerData rule)
    {
        if (IsGuideScene && rule.param == GuideTalk) GuideSteps.Count(GuideTalkPoint);
        foreach (var monster in monsters) monster.SetAIControl(true);
        CreateTalk(rule);
    }

    private void AddBuffs(LocalPlayer player, List<int> buffs)
    {
        foreach (var buff in buffs)
        {
            if (buff == GuideBuff && IsGuideScene) GuideSteps.Count(GuideBuffPoint);
            BuffManager.Instance.AddLocalBuff(player.code, player.code, buff);
        }
    }
}
