/*
 * Fills one row of the panel with a character's picture, name and health, and announces a
 * monster's losses. The constructor sets the picture and name, RefreshHP moves the slider, and
 * Mourn reports the death. The slider also serves as the memory of the previous health share.
 * _monsterName doubles as the switch for notices: while it is null, none are sent.
 */
using VeRazov;

namespace Mirad;

public sealed partial class ProtectFriendPanel
{
    /// <summary>One protected character. Monsters cry out when their health falls and when they die.</summary>
    private sealed class HeadHPIcon
    {
        private const float PortraitScale = 0.44f;

        private static readonly double[] s_warnedAt = [0.5, 0.25, 0.1];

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
        }

        public Transform m_trans { get; }

        private void setHead(Character cha, UIScene panel)
        {
            if (!cha.IsMonster())
            {
                m_name.Value = PlayerNames.WithServer(cha);
                m_img.Enabled = false;
                ListScript.Try(() => Scripts.CallPushWithArrays("HeadManager.CreateHead", m_img.Transform, cha.HeadId, cha.dataId, 0, PortraitScale));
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
            var share = (float)value / maxhp;
            // Must come before the slider is overwritten, because it still holds the old share. A
            // fall from 0.6 to 0.125 passes two marks but gives one notice, with 12 percent.
            if (_monsterName != null && CheakNotice(m_prog.Value, share))
                Tell("Commonfb_Desc2", _monsterName, (int)MathF.Floor(share * 100));
            m_prog.Value = share;
        }

        public void Mourn()
        {
            if (_monsterName != null) Tell("Commonfb_Desc3", _monsterName);
        }

        private static bool CheakNotice(float oldValue, float NewValue)
        {
            foreach (var mark in s_warnedAt)
            {
                // Only a fall from above a mark counts, so further losses below it stay quiet
                // until health has risen above it again.
                if (oldValue > mark && NewValue <= mark) return true;
            }
            return false;
        }
    }
}
