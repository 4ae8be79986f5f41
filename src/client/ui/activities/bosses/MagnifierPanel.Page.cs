/*
 * Connects one tab of the magnifier with its sliding list and keeps one row per character code.
 * Fill rebuilds the list, while Add and Remove change single rows as characters come and go.
 * Switching the tab on and clicking a row are passed back to the panel, which holds the current
 * page and the selection.
 */
using VeRazov;

namespace Mirad;

public sealed partial class MagnifierPanel
{
    /// <summary>A tab with its list of characters.</summary>
    private sealed class Page
    {
        private const string Cells = "BackGround/Image/";

        private readonly MagnifierPanel _panel;
        private readonly MagnifierType _type;
        private readonly RowList _rows;
        /// <summary>
        /// Finds the row of a character by its code; it has to change together with _rows.
        /// </summary>
        private readonly Dictionary<ulong, Transform> _byCode = [];

        public Page(MagnifierPanel panel, MagnifierType type)
        {
            (_panel, _type) = (panel, type);
            // The enum name is part of the path, as in "Panel/Magnifier/ButtonPanel/NPC", so
            // renaming a value breaks the lookup.
            Tab = panel.Transform.At<Toggle>($"{Root}ButtonPanel/{type}");
            Slide = panel.Transform.At<ClipPlayer>($"{Root}ContextPanel/{type}");
            _rows = new RowList(Slide.Transform.At("ScrollView/Panel/Item"));
            Tab.Changed.Add(on =>
            {
                // The tab that is switched off also reports a change, which must not turn the
                // page.
                if (on) panel.ChangePage(type);
            });
        }

        public Toggle Tab { get; }
        public ClipPlayer Slide { get; }

        public void Fill(IEnumerable<Character> characters)
        {
            _rows.Clear();
            _byCode.Clear();
            foreach (var character in characters.Where(character => !character.IsDead())) Add(character);
            _rows.FitAndRewind();
        }

        public void Add(Character character)
        {
            // Replaces an older row of the same code, which would otherwise stay in the list with
            // no entry in _byCode to remove it by.
            Remove(character.code);
            var row = _byCode[character.code] = _rows.Add();
            row.GameObject.Name = $"{character.code}";
            row.Write(Cells + "Name", _type == MagnifierType.Player ? NameOfPlayer(character) : character.Name);
            if (_type == MagnifierType.Player)
                row.Write(Cells + "Battle", $"{character.GetBaseProp<ulong>(CharacterBaseAttribute.BattleValue)}");
            if (_type == MagnifierType.Monster) row.Write(Cells + "Type", KindOfMonster(character));
            row.Get<Toggle>()!.Changed.Add(on =>
            {
                if (on) _panel.OnClickCharacter(character);
            });
            _rows.Fit();
        }

        public void Remove(ulong code)
        {
            if (_byCode.Remove(code, out var row)) _rows.Remove(row);
        }

        /// <summary>
        /// Players who aren't friends, or all if there is no local player, get one format and
        /// friends of the same guild another; other friends keep the plain name. Guild 0 means
        /// none, so two players without a guild don't count as members of the same one.
        /// </summary>
        private static string NameOfPlayer(Character player)
        {
            var name = Scene.isWorldServerState && Scene.mapAISetData is { HUDshow: 1 } ? PlayerNames.WithServer(player) : player.Name ?? "";
            if (Scene.localPlayer is not { } self || !CombatUtils.IsFriend(self, player))
                return Format("BranchAuto1438", name);
            return self.GuildId != 0 && self.GuildId == player.GuildId ? Format("BranchAuto1437", name) : name;
        }

        /// <summary>
        /// The boss check comes first, so a goblin that is also a boss is shown as "BOSS".
        /// </summary>
        private static string KindOfMonster(Character monster) =>
            monster.IsMonsterBoss() ? "BOSS" : Text(monster is Monster { IsMonsterGoblin: true } ? "BranchAuto1439" : "BranchAuto1440");
    }
}
