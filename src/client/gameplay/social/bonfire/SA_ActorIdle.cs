/*
 * Keeps a servant busy by the fire with clips drawn at random. On entry the clips are read from
 * the global settings and one is drawn. Each frame, PlayAnimation starts the next repetition, or
 * draws again when the repetitions are used up. One possible draw lies past the last clip: it
 * stops the shows, and only then does IsCanTransition allow Dead.
 */
using ZuzOzidi;

namespace Mirad;

/// <summary>A servant plays randomly chosen shows until the draw ends the state.</summary>
public sealed class SA_ActorIdle : CharacterAutomatState
{
    /// <summary>A clip, how often it is played in a row, and the chance, in ten-thousandths, that one of its lines is said.</summary>
    private sealed record ActorAnim(string name, int times, int odds, List<int> texts)
    {
        private const int Always = 10000;

        /// <summary>
        /// The draw is 0 to 9999, so odds of 2500 succeed in a quarter of the cases, 0 never and
        /// 10000 always.
        /// </summary>
        public bool Pop() => Dice.Range(0, Always) < odds;

        public int GetRandomText() => texts.Count > 0 ? texts[Dice.Range(0, texts.Count)] : 0;
    }

    private const float BubbleSeconds = 2;
    private static readonly string[] s_clips = ["JQ_cheer", "show", "JQ_jump2", "JQ_talk", "idle"];

    private readonly List<ActorAnim> m_actorAnims = [];
    private int curIndex, showTimes;

    public SA_ActorIdle() => RegisterTransitions([(SA_Condition.Move, EntityState.Move), (SA_Condition.Dead, EntityState.Dead)]);

    private bool needIdle2 => curIndex == m_actorAnims.Count;

    public override uint stateID() => (uint)EntityState.Idle;

    public override bool IsCanTransition(int condition) => condition != SA_Condition.Dead || needIdle2;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        InitAnim();
        ReplayAnim();
        PlayAnimation();
    }

    public override void Update(float dt) => PlayAnimation();

    private void InitAnim()
    {
        // Starts at the number of clips already held, so entering the state again adds no
        // duplicates.
        for (var show = m_actorAnims.Count; show < s_clips.Length; show++)
        {
            var rows = $"Shaokao_tudi_event{show + 1}";
            // A setting without both numbers gives 0 plays, so PlayAnimation passes over that
            // clip.
            var (times, odds) = LuaCallCS.GetGlobalSetupTextParam2(rows + "_ani") is [[var plays, var chance, ..], ..] ? (plays, chance) : (0, 0);
            m_actorAnims.Add(new(s_clips[show], times, odds, LuaCallCS.GetGlobalSetupTextParam2(rows + "_bubble") is [var lines, ..] ? lines : []));
        }
    }

    /// <summary>
    /// With 5 clips the draw is 0 to 5, where 5 is the one that ends the shows.
    /// </summary>
    private void ReplayAnim()
    {
        (curIndex, showTimes) = (Dice.Range(0, m_actorAnims.Count + 1), 0);
        if (!needIdle2 && m_actorAnims[curIndex].Pop()) Say(m_actorAnims[curIndex].GetRandomText());
    }

    private void PlayAnimation()
    {
        if (needIdle2) return;
        var show = m_actorAnims[curIndex];
        if (m_owner.IsPlaying(show.name) && !m_owner.IsPlayEnd()) return;
        // With times = 2, the clip starts at showTimes 0 and 1; at 2 a new show is drawn, which
        // starts in a later frame.
        if (showTimes++ < show.times) m_owner.PlayAnimation(show.name, WrapMode.Once);
        else ReplayAnim();
    }

    private void Say(int line)
    {
        if (CutsenceData.Get(line)?.MessageString is { Length: > 0 } key)
            PopDialogManager.Instance.TryGetFreeText(m_owner.gameObject!, m_owner.code, LuaCallCS.String0(key), Color.White, BubbleSeconds);
    }
}
