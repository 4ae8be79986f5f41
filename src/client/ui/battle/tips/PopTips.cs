using Common;

namespace Mirad;

/// <summary>A short notice. It ends at a server time, or when it is deleted.</summary>
public sealed class PopTips
{
    private const float DefaultSeconds = 1.5f;
    private const string OpeningClip = "PopTipsIn";

    /// <summary>If true, the notice ends when its time is over, even if that had already passed at the start.</summary>
    public bool m_autoDelete;

    /// <summary>If true, the text is updated from <see cref="m_patternStr"/> every second.</summary>
    public bool m_needUpdateText;

    /// <summary>{0} stands for the time left.</summary>
    public string? m_patternStr;

    /// <summary>Called after the notice has closed.</summary>
    public Action? m_deleteCall;
    public LuaFunction? m_luaFunCall;

    private readonly GameObject m_object;
    private readonly Text m_text;
    private readonly ClipPlayer m_animation;
    private readonly Button m_closeButton;
    private bool m_readyDelete, m_showButton;
    private double m_endServerTime;

    internal PopTips(GameObject notice)
    {
        m_object = notice;
        m_animation = notice.Transform.At<ClipPlayer>("Image");
        m_text = notice.Transform.At<Text>("Image/Text");
        m_closeButton = notice.Transform.At<Button>("Image/Text/Button");
        m_closeButton.GameObject.SetActive(false);
        SetTime(DefaultSeconds);
    }

    /// <summary>True once the closing animation has ended.</summary>
    public bool m_canDelete { get; private set; }

    /// <summary>Seconds left.</summary>
    public double m_time => Math.Max(m_endServerTime - Now, 0);

    public bool IsAlive => m_object != null && !m_readyDelete;

    private static double Now => LuaScriptManager.GetInstance().serverTime;

    public void SetTime(float time) => m_endServerTime = Now + time;

    public void SetServerTime(double time) => m_endServerTime = time;

    /// <summary>Adds a button that closes the notice.</summary>
    public void SetCloseCall(Action call)
    {
        m_closeButton.Clicked.Add(call);
        m_showButton = true;
    }

    /// <summary>Shows the time left, and ends when it is over.</summary>
    /// <param name="time">In seconds of server time.</param>
    public void CountTo(string pattern, double time)
    {
        (m_patternStr, m_autoDelete, m_needUpdateText) = (pattern, true, true);
        SetServerTime(time);
        SetText("");
        UpdateText();
    }

    /// <summary>The first text also shows the notice.</summary>
    public void SetText(string text)
    {
        if (m_object == null) return;
        m_text.Value = text;
        if (m_object.ActiveSelf) return;
        m_closeButton.GameObject.SetActive(m_showButton);
        m_object.SetActive(true);
        PlayAnimation(OpeningClip);
    }

    /// <summary>Hides the old text before showing the new one.</summary>
    public void SetLoopText(string text)
    {
        if (m_object == null || !m_object.ActiveSelf) SetText(text);
        else PlayAnimation("PopTextOut", () =>
        {
            if (!IsAlive) return;
            m_text.Value = text;
            PlayAnimation("PopTextIn");
        });
    }

    /// <summary>Updates the displayed time.</summary>
    public void UpdateText()
    {
        if (m_object == null) return;
        var seconds = (int)Math.Ceiling(m_time);
        m_text.Value = LuaCallCS.Fill(m_patternStr ?? "", m_time >= 60 ? BattleUIScene.CovertTimeToString(seconds) : seconds);
    }

    public void Update()
    {
        if (m_autoDelete && m_time == 0) Delete();
    }

    /// <summary>Plays the closing animation, and then removes the notice.</summary>
    public void Delete()
    {
        if (m_readyDelete) return;
        m_readyDelete = true;
        if (m_object == null || !m_object.ActiveSelf) m_canDelete = true;
        else PlayAnimation("PopTipsOut", () => m_canDelete = true);
    }

    internal void Destroy()
    {
        if (m_object != null) KivoUtils.DestroyObject(m_object);
        var (call, script) = (m_deleteCall, m_luaFunCall);
        ClearCallbacks();
        call?.Invoke();
        script?.Tell();
    }

    /// <summary>Releases the callbacks: a cycle between this notice and a script's function could never be collected.</summary>
    internal void ClearCallbacks() => (m_deleteCall, m_luaFunCall) = (null, null);

    private void PlayAnimation(string name, Action? callBack = null)
    {
        var state = m_animation[name];
        if (state != null)
        {
            state.Time = 0;
            m_animation.Play(name);
            m_animation.Sample();
        }
        if (callBack != null) KivoUtils.WaitDo(callBack, state?.Length ?? 0);
    }
}
