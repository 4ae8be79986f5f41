using Common;

namespace Mirad;

/// <summary>A short notice. It ends when its time on the server's clock is over, or when somebody deletes it.</summary>
public sealed class PopTips
{
    private const float UsualSeconds = 1.5f;

    private readonly GameObject m_object;
    private readonly Text m_text;
    private readonly ClipPlayer m_animation;
    private readonly Button m_closeButton;
    private string m_patternStr = "";
    private bool m_autoDelete, m_readyDelete, m_showButton;
    private double m_endServerTime;

    internal PopTips(GameObject notice)
    {
        m_object = notice;
        m_animation = notice.Transform.Find("Image")!.GameObject.Get<ClipPlayer>()!;
        m_text = notice.Transform.Find("Image/Text")!.GameObject.Get<Text>()!;
        m_closeButton = notice.Transform.Find("Image/Text/Button")!.GameObject.Get<Button>()!;
        m_closeButton.GameObject.SetActive(false);
        SetTime(UsualSeconds);
    }

    /// <summary>The closing has been shown to its end.</summary>
    public bool CanDelete { get; private set; }
    public bool IsAlive => m_object != null && !m_readyDelete;

    /// <summary>Called when the notice has gone.</summary>
    public Action? Ended { get; set; }

    private static double Now => LuaScriptManager.GetInstance().serverTime;
    private double Left => Math.Max(m_endServerTime - Now, 0);

    public void SetTime(float seconds) => m_endServerTime = Now + seconds;

    public void SetServerTime(double time) => m_endServerTime = time;

    /// <summary>Gives the player a button that closes the notice.</summary>
    public void SetCloseCall(Action closed)
    {
        m_closeButton.Clicked.Add(closed);
        m_showButton = true;
    }

    /// <param name="pattern">{0} stands for the time left.</param>
    public void CountTo(string pattern, double time)
    {
        (m_patternStr, m_autoDelete) = (pattern, true);
        SetServerTime(time);
        // One whose time has passed ends at once, instead of standing there for good.
        SetText("");
        UpdateText();
    }

    /// <summary>The first text also shows the notice.</summary>
    public void SetText(string text)
    {
        m_text.Value = text;
        if (m_object.ActiveSelf) return;
        m_closeButton.GameObject.SetActive(m_showButton);
        m_object.SetActive(true);
        m_animation.Play("PopTipsIn");
    }

    public void EndByItself() => m_autoDelete = true;

    /// <summary>Writes the time left. Once a second.</summary>
    public void UpdateText()
    {
        if (m_patternStr.Length == 0) return;
        var seconds = (int)Math.Ceiling(Left);
        m_text.Value = StringUtils.SafeFormat(m_patternStr, seconds >= 60 ? BattleUIScene.CovertTimeToString(seconds) : seconds);
    }

    public void Update()
    {
        if (m_autoDelete && Left == 0) Delete();
    }

    /// <summary>Shows the closing, then goes.</summary>
    public void Delete()
    {
        if (m_readyDelete) return;
        m_readyDelete = true;
        if (m_object == null || !m_object.ActiveSelf || m_animation["PopTipsOut"] is not { } closing)
        {
            CanDelete = true;
            return;
        }
        m_animation.Play(closing.Name);
        KivoUtils.WaitDo(() => CanDelete = true, closing.Length);
    }

    internal void Destroy()
    {
        if (m_object != null) KivoUtils.DestroyObject(m_object);
        Ended?.Invoke();
    }
}
