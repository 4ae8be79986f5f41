using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>The animation of a number over a head, and its end.</summary>
public abstract class HUDCurveAnimBase(Text text, Image? mark) : IHUDAnimObject
{
    protected readonly Text text = text;
    protected readonly RectTransform rectTransform = text.RectTransform;
    protected Vector3 basePosition;
    protected Character? target;
    protected float beginTime, runTime;

    // The host's position when it was first seen; null until then.
    private Vector3? terrainPosition;
    private bool isOver = true;

    /// <summary>The duration for which <see cref="runTime"/> runs from 0 to 1.</summary>
    public float animTime { get; init; } = HUDTool.GetCombatUIStayTime();

    public eHUDCombatType mCombatType { get; set; } = eHUDCombatType.Hit;
    public eHUDCombatUIType mUIType { get; set; }

    /// <summary>Whether a follower's sign is shown before it.</summary>
    public bool IsMarked { get; set; }

    public bool IsOver => isOver;

    /// <summary>Whether it is animated. A number whose host was out of sight stays hidden.</summary>
    protected bool IsShown => terrainPosition is { } place && place != HUDDefine.HUD_Impossible_Position;

    public virtual void Start(Character target) => (this.target, terrainPosition, isOver, beginTime, runTime) = (target, null, false, Clock.Time, 0);

    /// <summary>Only the first position is used.</summary>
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

    // Changes the tint, because a new text colour would rebuild the text's mesh.
    protected void Fade(float alpha)
    {
        text.Tint = new Color(1, 1, 1, alpha);
        if (IsMarked && mark != null) mark.Tint = text.Tint;
    }
}
