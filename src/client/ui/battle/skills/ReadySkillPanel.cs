using VeRazov;

namespace Mirad;

/// <summary>How far a skill is charged up, with a mark for each stage.</summary>
public sealed class ReadySkillPanel : BattleUIScene
{
    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child("Panel/Panel/FillImage")] private readonly Image m_fillImage = null!;
    [Child("Panel/Panel/FillImage/Item")] private readonly GameObject m_item = null!;

    private ReadyData? _charge;

    protected override void InitBattleUI()
    {
        m_item.SetActive(false);
        m_animation.GameObject.SetActive(false);
    }

    public void StartReady(uint skillID)
    {
        ClearGroup(m_fillImage.Transform);
        _charge = GameSceneManager.Instance.localPlayer?.skillComponent?.GetSkillData(skillID)?.m_ready;
        if (_charge == null) return;
        for (var stage = 1; stage <= _charge.m_count; stage++)
        {
            var mark = EngineObject.Clone(m_item, m_fillImage.Transform);
            mark.SetActive(true);
            ((RectTransform)mark.Transform).AnchoredPosition = new Vector2(m_fillImage.RectTransform.Rect.Width * stage / (_charge.m_count + 1), 0);
        }
        m_fillImage.FillAmount = 0;
        m_animation.GameObject.SetActive(true);
        PlayAnimation(m_animation, "SpecTipHide", true, force: true);
    }

    /// <summary>A stage is reached.</summary>
    public void LengthChange(int stage)
    {
        if (_charge != null) SFXManager.Instance.Play2DSound(stage > _charge.m_count ? "Sounds/common/mingzi" : "Sounds/UI/juqingbenshengli2");
    }

    public void EndReady()
    {
        if (_charge == null) return;
        _charge = null;
        PlayAnimation(m_animation, "SpecTipHide", false, () => m_animation.GameObject.SetActive(_charge != null), force: true);
    }

    public override void UpdateUI(float time)
    {
        if (_charge == null) return;
        var stages = _charge.m_readyTime <= _charge.m_startTime
            ? _charge.m_readyTime / _charge.m_startTime
            : 1 + (_charge.m_readyTime - _charge.m_startTime) / _charge.m_time;
        m_fillImage.FillAmount = stages / (_charge.m_count + 1);
    }
}
