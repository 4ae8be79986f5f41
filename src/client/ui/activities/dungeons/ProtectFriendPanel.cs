using Common;
using VeRazov;

namespace Mirad;

/// <summary>The heads and health of those whom the player protects, and an arrow to an escorted carrier that is out of sight.</summary>
public sealed partial class ProtectFriendPanel : ActivityPanel
{
    private const float LabelInset = 25;

    [Child("Panel/Effect")] private readonly GameObject m_effect = null!;
    [Child("Panel/Effect/hu")] private readonly RectTransform m_hu = null!;
    [Child("Panel/Effect/carrier")] private readonly RectTransform m_carrier = null!;
    [Child("Panel/Effect/jiantou")] private readonly RectTransform m_point = null!;
    [Child("Panel/Tips")] private readonly GameObject m_tips = null!;
    [Child("Panel/HeadGroup")] private readonly Transform m_headGroup = null!;

    private readonly Dictionary<ulong, HeadHPIcon> m_targetList = [];
    private RowList _heads = null!;
    private Character? m_target;

    protected override void InitBattleUI()
    {
        Captions("Panel/", ("Tips/Text", "BranchAuto2810"), ("Effect/hu", "Multilingualism_Text0021"),
            ("Effect/carrier", "Multilingualism_Text0022"));
        _heads = new RowList(m_headGroup.At("head"));
        m_headGroup.Show(false);
        SetCarrier(null);
        LetFingersThrough();
    }

    /// <param name="character">Null when the escort is over.</param>
    public void SetCarrier(Character? character)
    {
        m_target = character;
        m_point.Show(character != null);
        m_carrier.Show(character != null);
        m_hu.Show(false);
        m_effect.SetActive(character != null);
        m_tips.SetActive(false);
    }

    public void CarrierDead(Character character)
    {
        if (character != m_target) return;
        m_effect.SetActive(false);
        m_tips.SetActive(false);
    }

    public void CreateMonster(Character character)
    {
        if (Scene.mapsettingData?.FriendId?.Contains(character.dataId) == true) AddHead(character);
    }

    public void CreateTeamMember(Character character)
    {
        if (!Scene.IsInConvoyMap && character.CampId == Scene.localPlayer?.CampId) AddHead(character);
    }

    public void RemoveTeamMember(ulong code)
    {
        // A carrier that comes back into view announces itself again.
        if (m_target?.code == code) SetCarrier(null);
        if (m_targetList.Remove(code, out var head)) _heads.Remove(head.m_trans);
    }

    public void MonsterDead(Character character) => m_targetList.GetValueOrDefault(character.code)?.Mourn();

    public void UpdateHP(Character character, long value) => m_targetList.GetValueOrDefault(character.code)?.RefreshHP(value, character.MaxHP);

    public override void UpdateUI(float time) => UpdateTips();

    private void UpdateTips()
    {
        if (m_target == null) return;
        var isAway = !m_target.IsInCamera(CameraManager.Instance.mainCamera);
        m_tips.SetActive(isAway && !m_target.IsCarrier());
        m_effect.SetActive(isAway);
        if (isAway && Scene.localPlayer is { } player)
            UpdateEffect(KivoUtils.WorldToHUDPoint(player.position), KivoUtils.WorldToHUDPoint(m_target.position));
    }

    private void UpdateEffect(Vector3 player, Vector3 target)
    {
        // What lies behind the camera is projected to the wrong side of the screen's middle.
        if (target.z < 0) target = KivoUtils.UIFixedPostion(new Vector3(Screen.Width, Screen.Height, 0)) - target;
        var direction = (target - player).Normalized;
        var radius = Screen.Height / 3f;
        m_point.AnchoredPosition3D = player + direction * radius;
        m_hu.AnchoredPosition3D = m_carrier.AnchoredPosition3D = player + direction * (radius - LabelInset);
        m_point.Rotation = Quaternion.FromTo(Vector3.Up, direction);
    }

    private void AddHead(Character character)
    {
        if (character.code == 0 || m_targetList.ContainsKey(character.code)) return;
        m_headGroup.Show(true);
        m_targetList.Add(character.code, new HeadHPIcon(_heads.Add(), character, this));
    }
}
