using VeRazov;

namespace Mirad;

public sealed partial class ProtectFriendPanel
{
    /// <summary>One protected character. Monsters cry out when their health falls and when they die.</summary>
    private sealed class HeadHPIcon
    {
        private const float PortraitScale = 0.44f;

        private static readonly double[] s_warnedAt = [0.5, 0.25, 0.1];

        private readonly Slider m_prog;

        // Null for players.
        private readonly string? _monsterName;

        public HeadHPIcon(Transform row, Character character)
        {
            Row = row;
            m_prog = row.At<Slider>("Hp");
            row.At("Hp/Text").Show(false);
            var picture = row.At<RawImage>("Icon");
            if (!character.IsMonster())
            {
                row.Write("Name", PlayerNames.WithServer(character));
                picture.Enabled = false;
                Scripts.CallPushWithArrays("HeadManager.CreateHead", picture.Transform, character.HeadId, character.dataId, 0, PortraitScale);
            }
            else if (MonsterBaseData.Get((int)character.dataId) is { } monster)
            {
                row.Write("Name", _monsterName = Text(monster.Name));
                LoadHeadIcon(picture, monster.Icon);
            }
        }

        public Transform Row { get; }

        public void RefreshHP(long value, long maxhp)
        {
            if (maxhp <= 0) return;
            var share = (float)value / maxhp;
            if (_monsterName != null && CheakNotice(m_prog.Value, share)) Tell("Commonfb_Desc2", _monsterName, (int)MathF.Floor(share * 100));
            m_prog.Value = share;
        }

        public void Mourn()
        {
            if (_monsterName != null) Tell("Commonfb_Desc3", _monsterName);
        }

        private static bool CheakNotice(float oldValue, float newValue)
        {
            foreach (var mark in s_warnedAt)
            {
                if (oldValue > mark && newValue <= mark) return true;
            }
            return false;
        }
    }
}
