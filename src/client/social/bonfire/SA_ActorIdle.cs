/*
 * Keeps a servant performing: each draw picks one of five clips with a play count or, as a sixth
 * outcome, the end of the performance. Gaining focus makes the first draw; Update then restarts
 * the clip whenever a play ends and draws again once the count is used up. The end mark,
 * needIdle2, silences Update and lets the Dead condition through, while Move passes at any time.
 */
using ZuzOzidi;

namespace Mirad;

/// <summary>A servant plays one show after another, drawn by chance, until it draws that it has had enough.</summary>
public sealed class SA_ActorIdle : CharacterAutomatState
{
    private const float BubbleSeconds = 2;
    private const int Always = 10000;

    private static readonly string[] s_clips = ["JQ_cheer", "show", "JQ_jump2", "JQ_talk", "idle"];

    private string _clip = "";
    private int _playsLeft;
    private bool needIdle2;

    public SA_ActorIdle() => RegisterTransitions([(SA_Condition.Move, EntityState.Move), (SA_Condition.Dead, EntityState.Dead)]);

    public override uint stateID() => (uint)EntityState.Idle;
    public override bool IsCanTransition(int condition) => condition != SA_Condition.Dead || needIdle2;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        ReplayAnim();
        Update(0);
    }

    public override void Update(float dt)
    {
        if (needIdle2 || m_owner.IsPlaying(_clip) && !m_owner.IsPlayEnd()) return;
        // A count of 2 plays at 2 and at 1; at 0 it draws again, and the new clip starts with the
        // next Update.
        if (_playsLeft-- > 0) m_owner.PlayAnimation(_clip, WrapMode.Once);
        else ReplayAnim();
    }

    private void ReplayAnim()
    {
        int show = Dice.Range(0, s_clips.Length + 1);
        needIdle2 = show == s_clips.Length;
        if (needIdle2) return;
        // Rows count from 1, so clip 0 reads "Shaokao_tudi_event1_ani".
        string rows = $"Shaokao_tudi_event{show + 1}";
        (_playsLeft, int odds) = LuaCallCS.GetGlobalSetupTextParam2(rows + "_ani") is [[var plays, var chance, ..], ..] ? (plays, chance) : (0, 0);
        _clip = s_clips[show];
        // Drawn once per show, not per play; odds of 2500 mean about one in four.
        if (Dice.Range(0, Always) < odds && LuaCallCS.GetGlobalSetupTextParam2(rows + "_bubble") is [{ Count: > 0 } lines, ..])
            Say(lines[Dice.Range(0, lines.Count)]);
    }

    private void Say(int line)
    {
        if (CutsenceData.Get(line)?.MessageString is { Length: > 0 } key)
            PopDialogManager.Instance.TryGetFreeText(m_owner.gameObject!, m_owner.code, LuaCallCS.String0(key), Color.White, BubbleSeconds);
    }
}
