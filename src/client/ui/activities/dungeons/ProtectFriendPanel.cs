/*
 * Shows a row with portrait and health for each protected character, and points from the local
 * player to an escorted target outside the camera's view. CreateMonster and CreateTeamMember add
 * rows by character code; UpdateHP, MonsterDead and RemoveTeamMember find them by the same code
 * and ignore unknown ones. The escort is kept apart from the rows: SetCarrier stores m_target, and
 * UpdateUI places the arrow for it until it is set to null.
 */
using Common;
using VeRazov;

namespace Mirad;

/// <summary>The portraits and health of the characters to protect, and an arrow to an escorted carrier that is off the screen.</summary>
public sealed class ProtectFriendPanel : ActivityPanel
{
    private const float LabelInset = 25;

    [Child("Panel/Effect")] private readonly GameObject m_effect = null!;
    [Child("Panel/Effect/hu")] private readonly RectTransform m_hu = null!;
    [Child("Panel/Effect/carrier")] private readonly RectTransform m_carrier = null!;
    [Child("Panel/Effect/jiantou")] private readonly RectTransform m_point = null!;
    [Child("Panel/Tips")] private readonly GameObject m_tips = null!;
    [Child("Panel/HeadGroup")] private readonly Transform m_headGroup = null!;

    /// <summary>
    /// By character code. AddHead refuses code 0 and known codes, so a character has at most one
    /// row.
    /// </summary>
    private readonly Dictionary<ulong, HeadHPIcon> m_targetList = [];
    private RowList _heads = null!;
    private Character? m_target;

    protected override void InitBattleUI()
    {
        Captions("Panel/", ("Tips/Text", "BranchAuto2810"), ("Effect/hu", "Multilingualism_Text0021"),
            ("Effect/carrier", "Multilingualism_Text0022"));
        _heads = new RowList(m_headGroup.At("head"));
        // AddHead shows the group with the first character, so an empty group is never seen.
        m_headGroup.Show(false);
        SetCarrier(null);
        LetFingersThrough();
    }

    /// <param name="character">Null at the end of the escort.</param>
    public void SetCarrier(Character? character)
    {
        // UpdateTips does nothing while this is null, so a null target must also hide the arrow
        // and the tip here.
        m_target = character;
        m_point.Show(character != null);
        m_carrier.Show(character != null);
        m_hu.Show(false);
        m_effect.SetActive(character != null);
        m_tips.SetActive(false);
    }

    public void CarrierDead(Character character)
    {
        // The death of another character must not hide the arrow to the current target.
        if (character != m_target) return;
        m_effect.SetActive(false);
        m_tips.SetActive(false);
    }

    public void CreateMonster(Character character)
    {
        // Compares the table id, not the code, so several monsters of the same kind each get a
        // row. Without map data or a friend list no row is added.
        if (Scene.mapsettingData?.FriendId?.Contains(character.dataId) == true) AddHead(character);
    }

    public void CreateTeamMember(Character character)
    {
        if (!Scene.IsInConvoyMap && character.CampId == Scene.localPlayer?.CampId) AddHead(character);
    }

    public void RemoveTeamMember(ulong code)
    {
        // A carrier that becomes visible again is reported again.
        if (m_target?.code == code) SetCarrier(null);
        // The entry and its row go together; otherwise the same character, when reported again,
        // would get a second row.
        if (m_targetList.Remove(code, out var head)) _heads.Remove(head.m_trans);
    }

    /// <summary>
    /// The row stays after the death, until RemoveTeamMember is called for the code.
    /// </summary>
    public void MonsterDead(Character character) => m_targetList.GetValueOrDefault(character.code)?.Mourn();

    public void UpdateHP(Character character, long value) => m_targetList.GetValueOrDefault(character.code)?.RefreshHP(value, character.MaxHP);

    public override void UpdateUI(float time) => UpdateTips();

    private void UpdateTips()
    {
        if (m_target == null) return;
        var isAway = !m_target.IsInCamera(CameraManager.Instance.mainCamera);
        // The tip is only for targets that aren't carriers, while the arrow serves both.
        m_tips.SetActive(isAway && !m_target.IsCarrier());
        m_effect.SetActive(isAway);
        if (isAway && Scene.localPlayer is { } player)
            UpdateEffect(KivoUtils.WorldToHUDPoint(player.position), KivoUtils.WorldToHUDPoint(m_target.position));
    }

    private void UpdateEffect(Vector3 player, Vector3 target)
    {
        // Points behind the camera are projected to the opposite side of the screen.
        if (target.z < 0) target = KivoUtils.UIFixedPostion(new Vector3(Screen.Width, Screen.Height, 0)) - target;
        var direction = (target - player).Normalized;
        // The arrow circles the player at a third of the panel's height, with the labels a little
        // further in. At a height of 720 the arrow is 240 away and the labels 215.
        var radius = rectTransform!.Rect.Height / 3;
        m_point.AnchoredPosition3D = player + direction * radius;
        m_hu.AnchoredPosition3D = m_carrier.AnchoredPosition3D = player + direction * (radius - LabelInset);
        // Turns the arrow's upward axis towards the target.
        m_point.Rotation = Quaternion.FromTo(Vector3.Up, direction);
    }

    private void AddHead(Character character)
    {
        // A character may be reported more than once, and a second Add with the same code would
        // throw.
        if (character.code == 0 || m_targetList.ContainsKey(character.code)) return;
        m_headGroup.Show(true);
        m_targetList.Add(character.code, new HeadHPIcon(_heads.Add(), character, this));
    }

    /// <summary>A protected character. For monsters, a notice is shown when their health falls and when they die.</summary>
    private sealed class HeadHPIcon
    {
        private const float PortraitScale = 0.44f;

        private static readonly double[] s_warningLevels = [0.5, 0.25, 0.1];

        private readonly RawImage m_img;
        private readonly Text m_name;
        private readonly Slider m_prog;

        // Null for players.
        private string? _monsterName;

        public HeadHPIcon(Transform trans, Character cha, UIScene panel)
        {
            m_trans = trans;
            (m_img, m_name, m_prog) = (trans.At<RawImage>("Icon"), trans.At<Text>("Name"), trans.At<Slider>("Hp"));
            trans.At("Hp/Text").Show(false);
            setHead(cha, panel);
            // Gives the first RefreshHP a real share to compare with. A monster that appears at
            // 0.4 and falls to 0.3 passes no mark, so no notice is shown.
            if (cha.MaxHP > 0) m_prog.Value = (float)cha.BattleHp / cha.MaxHP;
        }

        public Transform m_trans { get; }

        private void setHead(Character cha, UIScene panel)
        {
            if (!cha.IsMonster())
            {
                m_name.Value = PlayerNames.WithServer(cha);
                // The script builds the player's head at this image's transform, so the image
                // itself is turned off.
                m_img.Enabled = false;
                Scripts.CallPushWithArrays("HeadManager.CreateHead", m_img.Transform, cha.HeadId, cha.dataId, 0, PortraitScale);
            }
            else if (MonsterBaseData.Get(cha.dataId) is { } monster)
            {
                m_name.Value = _monsterName = Text(monster.Name);
                panel.SetTextureToArray(m_img, ItemIcons + monster.Icon);
            }
        }

        public void RefreshHP(long value, long maxhp)
        {
            // Avoids a division by zero; the slider keeps its last value.
            if (maxhp <= 0) return;
            // The cast comes before the division, since whole numbers would give 0 for any health
            // below the maximum.
            var share = (float)value / maxhp;
            // Reads the old share from the slider, so it must run before the assignment below.
            // From 0.6 to 0.375 passes the mark 0.5 and reports 37 percent.
            if (_monsterName != null && CheakNotice(m_prog.Value, share))
                ShowPopup("Commonfb_Desc2", _monsterName, (int)MathF.Floor(share * 100));
            m_prog.Value = share;
        }

        public void Mourn()
        {
            // Null also for a monster without a table row, which therefore dies without a notice.
            if (_monsterName != null) ShowPopup("Commonfb_Desc3", _monsterName);
        }

        private static bool CheakNotice(float oldValue, float NewValue)
        {
            foreach (var mark in s_warningLevels)
            {
                // Health that is already at or below a mark doesn't trigger it again; it must
                // first rise above it.
                if (oldValue > mark && NewValue <= mark) return true;
            }
            return false;
        }
    }
}
