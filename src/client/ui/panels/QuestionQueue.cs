namespace Mirad;

/// <summary>
/// The questions in all message boxes. Only one is shown at a time: first what must be answered, then what may wait, each in the order in which
/// they were asked. An interrupted question comes back.
/// </summary>
public sealed class QuestionQueue
{
    private readonly List<Question> _pending = [];

    /// <summary>The question that the player sees. Null if there is none.</summary>
    public Question? Shown { get; private set; }

    /// <summary>Asks a question as soon as it is its turn. If the same one is still open, that is answered with "no".</summary>
    public Question Ask(Question question)
    {
        if (_pending.Find(other => other.Box == question.Box && other.Text == question.Text) is { } earlier) End(earlier, earlier.No);
        var place = question.MustBeAnswered ? _pending.FindIndex(static other => !other.MustBeAnswered) : -1;
        _pending.Insert(place < 0 ? _pending.Count : place, question);
        ShowFirst();
        return question;
    }

    /// <summary>Answers the shown question, if it is in this box.</summary>
    public void Answer(UIScene box, bool yes)
    {
        if (Shown is { } question && question.Box == box) End(question, yes ? question.Yes : question.No);
    }

    /// <summary>Answers "no" to whatever may wait, because the map or the session that it belongs to has ended.</summary>
    public void Decline()
    {
        foreach (var question in _pending.FindAll(static question => !question.MustBeAnswered)) End(question, question.No);
    }

    /// <summary>Takes back the questions of a box that is being destroyed.</summary>
    internal void Forget(UIScene box)
    {
        foreach (var question in _pending.FindAll(question => question.Box == box)) End(question, null);
    }

    internal bool IsPending(Question question) => _pending.Contains(question);

    internal void End(Question question, Action? consequence)
    {
        if (!_pending.Remove(question)) return;
        if (Shown == question)
        {
            Shown = null;
            question.Show(false);
        }
        if (consequence != null) Safely.Run(consequence);
        ShowFirst();
    }

    private void ShowFirst()
    {
        var first = _pending.Count > 0 ? _pending[0] : null;
        if (first == Shown) return;
        Shown?.Show(false);
        Shown = first;
        if (first == null) return;
        first.Show(true);
        // Its box may have shown another question until now.
        EventSystem.ForgetClicks(first.Box.Transform);
    }
}

/// <summary>A question to the player. It is answered at most once.</summary>
/// <param name="Box">The panel that shows it.</param>
/// <param name="Text">What is asked.</param>
/// <param name="Show">Fills and opens the box, or closes it.</param>
/// <param name="Yes">What happens after a "yes".</param>
/// <param name="No">What happens after a "no".</param>
/// <param name="MustBeAnswered">If true, it comes before others, and stays when the map or the session ends.</param>
public sealed record Question(UIScene Box, string Text, Action<bool> Show, Action? Yes, Action? No, bool MustBeAnswered = false)
{
    /// <summary>True until it is answered or taken back.</summary>
    public bool IsPending => UIManager.Instance.Questions.IsPending(this);

    /// <summary>Closes it without an answer.</summary>
    public void TakeBack() => UIManager.Instance.Questions.End(this, null);
}
