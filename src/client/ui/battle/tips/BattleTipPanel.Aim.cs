namespace Mirad;

/// <summary>The trigger for showing the map's objective.</summary>
public enum TaskTargetType { None = -1, Normal = 0, DialogueEnd = 1, CinemaEnd = 2, GuideScene = 3 }

// The map's objective, which delays the fight. On the guide map, a hint on the controls is shown before it.
public sealed partial class BattleTipPanel
{
    private const float AimSeconds = 1.8f;
    private const int AimOrder = 99;

    [Child("Panel/TaskTarget")] private readonly Transform m_taskTarget = null!;
    [Child("Panel/TaskTarget/bg")] private readonly GameObject m_taskTextBg = null!;
    [Child("Panel/TaskTarget/Text")] private readonly Text m_taskText = null!;
    [Child("Panel/Guide")] private readonly GameObject m_playerOperation = null!;
    [Child("Panel/Guide")] private readonly ClipPlayer m_operationAnimation = null!;
    [Child("Panel/Guide/Panel")] private readonly Button m_playerOperationButton = null!;
    [Child("Panel/Guide/Panel/Text")] private readonly Text _continueLabel = null!;

    private TaskTargetType m_taskType;
    private string m_taskVFXPath = Tips + "Fx_UI_fight_Start";
    private VFXBase? m_taskVFX;
    private float m_taskVFXStayTime;

    /// <summary>Does nothing on maps without an objective, and on the guide map.</summary>
    public void SetTaskType(TaskTargetType type)
    {
        if (m_taskType is not (TaskTargetType.None or TaskTargetType.GuideScene)) m_taskType = type;
    }

    public void EnterTaskType(TaskTargetType type)
    {
        if (m_taskType == TaskTargetType.None)
        {
            if (type == TaskTargetType.Normal) CheckGuide();
            return;
        }
        if (type != m_taskType || m_playerOperation.ActiveSelf) return;
        StopVFX(ref m_taskVFX);
        m_taskVFX = PlayVFX(m_taskVFXPath, m_taskTarget, order: AimOrder);
        ShowAim(true);
        m_taskVFXStayTime = AimSeconds;
        CheckGuide();
        SFXManager.Instance.Play2DSound("Sounds/UI/ui_CutsenceUI");
        Scene.FightHold.Set(Holder.Aim, true);
    }

    /// <summary>Hides the map's objective.</summary>
    public void EndTaskVFX()
    {
        m_taskVFXStayTime = 0;
        if (!m_taskText.GameObject.ActiveSelf) return;
        StopVFX(ref m_taskVFX);
        ShowAim(false);
        GameSig.Scene.emit_cutsenceUIClose();
        Scene.FightHold.Set(Holder.Aim, false);
    }

    public void InitPlayerOperation()
    {
        if (!Scene.IsGuideScene) return;
        m_playerOperation.SetActive(true);
        PlayAnimation(m_operationAnimation, PanelShow, false, force: true);
        SFXManager.Instance.Play2DSound("Sounds/speech/yd_caozuozhiyin_1");
    }

    private void UpdateTaskVFX(float dt)
    {
        if (Ends(ref m_taskVFXStayTime, dt)) EndTaskVFX();
    }

    private void CloseOperation() => PlayAnimation(m_operationAnimation, PanelShow, true, () =>
    {
        m_playerOperation.SetActive(false);
        EnterTaskType(m_taskType);
    });

    private void InitTaskTarget()
    {
        _continueLabel.Value = Text("CLICKBLANKCONTINUE");
        m_playerOperation.SetActive(false);
        m_playerOperationButton.Clicked.Add(CloseOperation);
        ShowAim(false);
        m_taskText.Value = LuaCallCS.String0(Map?.CutsenceUIString);
        m_taskType = TaskTargetType.None;
        if (Map?.CutsenceUI is not [var kind, .. var look]) return;
        m_taskType = kind == (int)TaskTargetType.GuideScene ? TaskTargetType.GuideScene : TaskTargetType.Normal;
        if (look is [var number, ..]) m_taskVFXPath += number;
        SFXManager.Instance.Play2DSound("*zhandoukaishi");
    }

    private void ShowAim(bool show)
    {
        m_taskTextBg.SetActive(show);
        m_taskText.GameObject.SetActive(show);
    }

    private static void CheckGuide() => LuaScriptManager.Instance.OrNull()?.CallPushWithVoid("GuideManager.CheckGuideByMapId", Scene.mapId);
}
