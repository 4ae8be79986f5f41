using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>How a number over a head moves and ends.</summary>
public abstract class HUDCurveAnimBase(Text text, Image? mark) : IHUDAnimObject
{
    protected readonly Text text = text;
    protected readonly RectTransform rectTransform = text.RectTransform;
    protected Vector3 basePosition;
    protected Character? target;
    protected float beginTime, runTime;

    // Where its host was first seen; null until then.
    private Vector3? terrainPosition;
    private bool isOver = true;

    /// <summary>What <see cref="runTime"/> is measured in.</summary>
    public float animTime { get; init; } = HUDTool.GetCombatUIStayTime();

    public eHUDCombatType mCombatType { get; set; } = eHUDCombatType.Hit;
    public eHUDCombatUIType mUIType { get; set; }

    /// <summary>Whether the sign of a follower stands before it.</summary>
    public bool IsMarked { get; set; }

    public bool IsOver => isOver;

    /// <summary>Whether it moves. A number never leaves the place of a host that was out of sight.</summary>
    protected bool IsShown => terrainPosition is { } place && place != HUDDefine.HUD_Impossible_Position;

    public virtual void Start(Character target) => (this.target, terrainPosition, isOver, beginTime, runTime) = (target, null, false, Clock.Time, 0);

    /// <summary>The first place that it is told is kept.</summary>
    public void Pin(Vector3 location)
    {
        if (isOver || terrainPosition != null) return;
        terrainPosition = basePosition = location;
        if (IsShown) Place();
        else Fade(0);
    }

    public void Over()
    {
        (target, terrainPosition, isOver) = (null, null, true);
        Fade(0);
    }

    public abstract void Refrash();

    /// <summary>Shows it as it is at its present time.</summary>
    protected abstract void Place();

    // As a tint, because another colour would have the letters laid out anew.
    protected void Fade(float alpha)
    {
        text.Tint = new Color(1, 1, 1, alpha);
        if (IsMarked && mark != null) mark.Tint = text.Tint;
    }
}
