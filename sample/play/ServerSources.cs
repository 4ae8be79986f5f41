/*
 * Turns the csv tables and map sources into the WorldPlan, and stops at the first mistake with a
 * SourceException that names a file and line. Read drives everything: it loads the maps, makes a
 * plan of each, runs two checks across maps, then converts careers, skills, buffs and tasks. The
 * checks come after the plans because CheckArrivals needs their walkable ground. Row wraps one
 * table line and does the parsing: a plain lookup treats a missing value as 0 or empty, while a
 * lookup by list position throws.
 */
using System.Globalization;
using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>Reads the servers' data from the same sources as the client's.</summary>
public static class ServerSources
{
    private const int DistantClothesPart = 7;
    /// <summary>
    /// These are matched as constants inside list patterns or compared with a cell: GivesBuff is
    /// the fourth number of an ActivateEffect entry, Attack the second of an AttrPara entry, Heals
    /// the first of BuffEffect, and Boss the whole MonsterType cell.
    /// </summary>
    private const int GivesBuff = 2, Attack = 3, Heals = 2, Boss = 4;

    public static WorldPlan Read(SourceFolder sources)
    {
        var skills = Rows(sources, "SkillBase");
        var maps = SampleWorld.Maps(sources);
        // Also resolves the table rows that the maps refer to, so a missing row stops the reading
        // here, before the checks below.
        var plans = maps.ConvertAll(map => Map(map, sources));
        CheckArrivals(maps, plans, sources);
        CheckOwnFights(maps, sources);
        return new()
        {
            City = (uint)(maps.Find(map => map.Name == "City")
                ?? throw new SourceException("maps/City.map", 0, "there is no such file, and players arrive there.")).Id,
            Maps = [.. plans],
            Careers = [.. Rows(sources, "CharacterSwitch").Select(career => Career(career, skills, Rows(sources, "EquipBase")))],
            Skills = [.. skills.Select(Skill)],
            Buffs = [.. Rows(sources, "BuffBase").Select(Buff)],
            Tasks = [.. Rows(sources, "Task").Select(task => Task(task, maps))],
            SettlementKeys = [.. SettlementKeys],
        };
    }

    /// <summary>The keys that client and server XOR a settlement with.</summary>
    public static ReadOnlySpan<byte> SettlementKeys =>
        [0b10110101, 0b01101011, 0b11010110, 0b00101101, 0b11100011, 0b01011100, 0b10011010, 0b01110001];

    /// <summary>
    /// Needs both lists: the plans know the walkable ground, the sources know files, lines and
    /// gates.
    /// </summary>
    private static void CheckArrivals(List<MapSource> maps, List<MapPlan> plans, SourceFolder sources)
    {
        foreach (var map in maps)
        {
            foreach (var gate in map.Gates)
            {
                // A target without a plan passes this check; only ground that is known can be
                // judged.
                if (plans.Find(plan => plan.Id == gate.Target) is { } target && !target.IsWalkable(gate.Arrival.x, gate.Arrival.y))
                    throw new SourceException(map.File, gate.Line, "nobody can walk where this gate leads to.");
                // Looks for a gate on the other map that leads back here and has the arrival point
                // inside its range. With a range of 3, arriving 2.9 away throws and arriving
                // exactly 3 away passes. If RangeOf(back) is null, the comparison is false, so
                // such a gate is no obstacle. Gates within one map are left out by other != map.
                if (RangeOf(gate) != null && maps.Find(other => other != map && other.Id == gate.Target) is { } there
                    && there.Gates.Find(back => back.Target == map.Id && Vector2.Distance(back.At, gate.Arrival) < RangeOf(back)) is { } back)
                    throw new SourceException(map.File, gate.Line,
                        $"players arrive in the gate of {there.File}:{back.Line}, which takes them back at once. Let them arrive some steps away.");
            }
        }

        // Null takes a gate out of the check for returning at once: it has no row, or its type is
        // above 2. A range of 0 keeps it in, but no distance is below 0, so it never catches an
        // arrival.
        float? RangeOf(MapSource.Gate gate)
        {
            var row = Rows(sources, "Dungeon_Teleport").Find(row => row.Number("ID") == gate.Data);
            // Those of other types have arrivals and conditions of their own.
            if (row == null || row.Number("Type") > 2) return null;
            // The length is tested first because Float throws on an empty cell.
            return row["Range"].Length > 0 ? row.Float("Range", 0) : 0;
        }
    }

    /// <summary>Checks the fights that the client runs. Maps that nothing leads to may be unfinished.</summary>
    private static void CheckOwnFights(List<MapSource> maps, SourceFolder sources)
    {
        // Trial is compared with MapAi. Tutorial is a map id that is exempt from the
        // DungeonBaseNew check, but not from the OnClient check.
        const int Trial = 1, Tutorial = 2000999;
        // Collects the ids that something leads to: gates of other maps, tasks, and the WorldMap
        // table if there is one. A gate that leads back to its own map doesn't make that map
        // known.
        var known = maps.SelectMany(map => map.Gates.Select(gate => gate.Target).Where(target => target != map.Id))
            .Concat(Rows(sources, "Task").Select(task => task.Number("scenes")))
            .Concat(sources.Has("tables/WorldMap.csv") ? Rows(sources, "WorldMap").Select(map => map.Number("ID")) : []).ToHashSet();
        foreach (var map in maps.Where(map => map.IsClientRun && map.Monsters.Count > 0 && known.Contains(map.Id)))
        {
            // A map without a Mapsetting row has nothing to compare, so both checks are skipped
            // for it.
            if (Rows(sources, "Mapsetting").Find(row => row.Number("ID") == map.Id) is not { } row) continue;
            if (row.Number("OnClient") != 1)
                throw new SourceException(row.File, row.Line,
                    $"OnClient has to be 1, because {map.File} is client-run. Otherwise nobody can hurt the monsters there.");
            // Only after these fights the game waits for a result, which it doesn't ask for without the row.
            if (row.Number("MapAi") == Trial && row.Number("MapAi1_Type") == 0 && map.Id != Tutorial
                && (row.Number("Success") > 0 || row.Numbers("Failed").Any(reason => reason > 0))
                && !Rows(sources, "DungeonBaseNew").Exists(dungeon => dungeon.Number("ID") == map.Id))
                throw new SourceException(row.File, row.Line,
                    $"tables/DungeonBaseNew.csv needs a row {map.Id}. Without it, nobody can leave this map after the fight.");
        }
    }

    private static MapPlan Map(MapSource map, SourceFolder sources)
    {
        // The file and line are those of the entry that refers to the row, not of the table that
        // lacks it, so the message points at the place that holds the id.
        Row Of(string table, int id, string file, int line) => Rows(sources, table).Find(row => row.Number("ID") == id)
            ?? throw new SourceException(file, line, $"tables/{table}.csv has no row {id}.");
        MonsterPlan MonsterOf(MapSource.Being being)
        {
            var row = Of("MonsterBase", being.Data, map.File, being.Line);
            // Called only for its exception: a monster whose skill has no row is reported here. An
            // empty ActiveSkills cell throws as well, because the value is read by position.
            _ = Of("SkillBase", row.Number("ActiveSkills", 0), row.File, row.Line);
            // Monster fills in what the monster's own row holds. Radius and gold come from the
            // rows for its model and its level, so they are added here, where Of can report a
            // missing one.
            return Monster(being, row) with
            {
                Radius = Of("Model", row.Number("Model"), row.File, row.Line).Float("Semidiameter", 0),
                Gold = (uint)Of("ExpDistribution", row.Number("Level"), row.File, row.Line).Number("StandardMoney"),
            };
        }
        // MoneyPara must hold exactly two numbers, of which the second is the gold: "5 300" gives
        // 300, while one or three numbers, or no row, give 0. On client-run maps the monsters and
        // machines are never converted, so their table rows aren't checked either; collections,
        // npcs and gates are.
        return new((uint)map.Id, map.IsClientRun, [map.Start.x, map.Start.y])
        {
            IsWalkable = SampleWorld.WalkableGround(map),
            Gold = Rows(sources, "DungeonBaseNew").Find(row => row.Number("MapID") == map.Id)?.Numbers("MoneyPara") is [_, var gold] ? (uint)gold : 0,
            // Where the client runs the fight, it spawns the monsters itself.
            Monsters = map.IsClientRun ? [] : [.. map.Monsters.Select(MonsterOf)],
            Pads = [.. map.Pads.Select(pad => new PadPlan(pad.At.x, pad.At.y, pad.To.x, pad.To.y))],
            Collections = [.. map.Collections.Select(find => Collection(find, Of("Collection", find.Data, map.File, find.Line)))],
            Springs = map.IsClientRun ? []
            : [.. map.Machines.Select(machine => Spring(machine, Of("Dungeon_machine", machine.Data, map.File, machine.Line)))],
            Npcs = [.. map.Npcs.Select(npc => new PlacedPlan((uint)npc.Data, npc.At.x, npc.At.y, npc.Turn))],
            Gates = [.. map.Gates.Select(gate => new GatePlan((uint)gate.Data, gate.At.x, gate.At.y, (uint)gate.Target,
                [gate.Arrival.x, gate.Arrival.y]))],
        };
    }

    /// <summary>
    /// Health is the value paired with key 318 in AttrBase: "318 1200; 86 100" gives 1200, and a
    /// list without that key gives 0. Speed is stored in hundredths, so 350 becomes 3.5.
    /// </summary>
    private static MonsterPlan Monster(MapSource.Being being, Row row) => new((uint)being.Data, being.At.x, being.At.y)
    {
        // A text key, which each client translates.
        Name = row["Name"],
        Level = (ushort)row.Number("Level"),
        Hp = (ulong)row.Attribute("AttrBase", 318),
        Group = (byte)row.Number("Camp"),
        Speed = row.Number("Speed") / 100f,
        Watch = row.Number("WatchRadius"),
        Leash = row.Number("FollowRadius"),
        Skill = (uint)row.Number("ActiveSkills", 0),
        IsBoss = row.Number("MonsterType") == Boss,
    };

    /// <summary>
    /// Col_Time is in thousandths: 2500 becomes 2.5.
    /// </summary>
    private static CollectionPlan Collection(MapSource.Find find, Row row) =>
        new((uint)find.Data, find.At.x, find.At.y, row.Number("Col_Time") / 1000f, (uint)find.Pet, (uint)find.Relic, (uint)find.Shield);

    private static SpringPlan Spring(MapSource.Being machine, Row row) =>
        new((uint)machine.Data, machine.At.x, machine.At.y, row.Number("Active_Param"), row.Number("Att_CD") / 1000f);

    /// <summary>
    /// The slots come out the same for each career, since the skill table isn't filtered by it;
    /// only the equipment differs.
    /// </summary>
    private static CareerPlan Career(Row career, List<Row> skills, List<Row> equipment)
    {
        // Skills 1000 to 1999 are the player's: the first is the basic attack, the others fill the slots from the third on.
        // Skills 3000 to 3999 are the pet's.
        // What follows another skill in a combo has no slot. A combo begins with its lowest number, and may lead back to it.
        var ids = skills.Select(skill => (uint)skill.Number("ID")).ToList();
        // Only a first value above the skill's own number counts as a follower. If 1003 names 1004
        // and 1004 names 1003, then 1004 follows, and 1003 keeps its slot as the beginning of the
        // combo. An empty cell doesn't match the pattern, and 0 is never above the number.
        var follows = skills.Where(skill => skill.Numbers("CombPara") is [var next, ..] && next > skill.Number("ID"))
            .Select(skill => (uint)skill.Number("CombPara", 0)).ToList();
        // Slots are counted in the order of the table's rows, not by number, so moving rows moves
        // skills to other slots. With 1000, 1001 and 1002 in that order, the indexes 0, 1 and 2
        // become the slots 1, 3 and 4; slot 2 is left out. Followers are listed with
        // SlotPlan.None, and pet skills count on from FirstOfPet.
        var slots = ids.Except(follows).Where(id => id is >= 1000 and < 2000)
            .Select((id, index) => new SlotPlan((byte)(index == 0 ? 1 : index + 2), id))
            .Concat(follows.Select(id => new SlotPlan(SlotPlan.None, id)))
            .Concat(ids.Where(id => id is >= 3000 and < 4000)
                .Select((id, index) => new SlotPlan((byte)(SlotPlan.FirstOfPet + index), id)));
        var worn = equipment.Where(part => part.Number("Occupation") == career.Number("ID") && part.Number("Part") != DistantClothesPart);
        return new((uint)career.Number("ID"), 10_000, [.. slots], [.. worn.Select(part => (uint)part.Number("ID"))]);
    }

    private static SkillPlan Skill(Row row)
    {
        // The second value is a share of the attack in 1/10000, the third is added to it. The attack is always 100 here.
        var damage = (uint)(row.Number("SkillEffect", 1) / 100 + row.Number("SkillEffect", 2));
        // With a second value of 12000 and a third of 30, damage is 120 + 30 = 150, and the range
        // is 135 to 165; all divisions drop the remainder. The cooldown is the larger of the
        // second and fifth CDPara values, in thousandths of a second, and both must be present.
        // The buff is the last number of the first five-number effect whose fourth is GivesBuff:
        // "0 0 0 2 55" gives 55. Without such an effect it is 0.
        return new((uint)row.Number("ID"), row.Float("SkillDistance", 1), Math.Max(row.Number("CDPara", 1), row.Number("CDPara", 4)) / 1000f,
            [damage * 9 / 10, damage * 11 / 10],
            row.Lists("ActivateEffect").FirstOrDefault(effect => effect is [_, _, _, GivesBuff, _]) is [.., var buff] ? buff : 0);
    }

    /// <summary>
    /// Without a matching entry the factor is 1 and the healing 0, which change nothing. An
    /// AttrPara entry of "0 3 0 3000" gives 1 + 0.3 = 1.3, and -3000 would give 0.7. The patterns
    /// also fix the length: four numbers for AttrPara, three for BuffEffect.
    /// </summary>
    private static BuffPlan Buff(Row row) => new(row.Number("ID"), row.Number("TimePara", 0) / 1000f,
        row.Lists("AttrPara").FirstOrDefault(change => change is [_, Attack, _, _]) is [.., var more] ? 1 + more / 10000f : 1,
        row.Numbers("BuffEffect") is [Heals, _, var heal] ? heal : 0);

    private static TaskPlan Task(Row row, List<MapSource> maps)
    {
        // An empty scenes cell reads as 0, so it ends in this exception too, unless a map has the
        // id 0.
        var map = maps.Find(map => map.Id == row.Number("scenes"))
            ?? throw new SourceException(row.File, row.Line, $"no map has the id {row.Number("scenes")}.");
        var giver = map.Givers.Find(giver => giver.Data == row.Number("trigerid"));
        // A giver that isn't on the map is accepted if the row has a position of its own, or if
        // trigerid is 0.
        if (giver == null && row.Number("trigerid") != 0 && row["pos_x"].Length == 0)
            throw new SourceException(row.File, row.Line, $"no giver {row["trigerid"]} stands on {map.File}. An npc there can't have tasks.");
        // The way to a gate leads to the number of the map behind it.
        var taker = row["reward_cutsenceid"].Length > 0 ? row.Number("rewardtrigerid") : 0;
        // The taker may be a giver, a place, or a gate, which is found by the map it leads to. It
        // is 0, and nothing is checked, when reward_cutsenceid is empty.
        if (taker != 0 && !map.Givers.Concat(map.Places).Any(being => being.Data == taker) && !map.Gates.Exists(gate => gate.Target == taker))
            throw new SourceException(row.File, row.Line, $"no giver {taker} stands on {map.File}. A task can only be handed in on its own map.");
        // The giver's position wins over the row's. Without a giver both pos_x and pos_z are
        // required, since Float throws on an empty cell.
        var (x, z) = giver != null ? (giver.At.x, giver.At.y) : (row.Float("pos_x", 0), row.Float("pos_z", 0));
        return new((uint)row.Number("ID"), (uint)row.Number("target_num"), (uint)row.Number("monsterid"), (uint)map.Id, x, z,
            (uint)row.Number("task_next"));
    }

    /// <summary>
    /// Reads and parses the table again on each call, and makes new Row objects. Rows from two
    /// calls are therefore never equal by reference; compare their ID.
    /// </summary>
    private static List<Row> Rows(SourceFolder sources, string table)
    {
        var file = $"tables/{table}.csv";
        var csv = CsvFile.Read(file, sources.Text(file));
        return [.. csv.Rows.Select(row => new Row(csv, row))];
    }

    /// <summary>A table row; missing values read as 0 or an empty text.</summary>
    private sealed class Row(CsvFile csv, CsvFile.Row row)
    {
        public string File => csv.File;
        public int Line => row.Line;

        public string this[string column]
        {
            get
            {
                // An unknown column and a row that ends early both give an empty text, so a
                // misspelled column name isn't reported here, and Number turns it into 0.
                var index = csv.Columns.IndexOf(column);
                return index >= 0 && index < row.Cells.Count ? row.Cells[index].Trim() : "";
            }
        }

        /// <summary>
        /// The whole cell has to be one number: "12 5" throws. Use the overload with an index for
        /// lists.
        /// </summary>
        public int Number(string column) => ParseInt(this[column], column);
        /// <summary>
        /// An empty cell gives an empty array, not an array with a 0, so list patterns on it fail
        /// and their default applies.
        /// </summary>
        public int[] Numbers(string column) => Numbers(this[column], column);

        /// <summary>The entries of a list such as "0 3 0 3000; 0 86 0 1000".</summary>
        public IEnumerable<int[]> Lists(string column) => this[column].Split(';').Select(entry => Numbers(entry, column));

        /// <summary>A number in a list. Throws if it is missing.</summary>
        public int Number(string column, int index) => ParseInt(Word(column, index), column);

        /// <summary>
        /// Unlike the plain Number, this throws on an empty cell, so optional values need a test
        /// before the call.
        /// </summary>
        public float Float(string column, int index) => Word(column, index) is var word
            && float.TryParse(word, CultureInfo.InvariantCulture, out var number) ? number
            : throw new SourceException(csv.File, row.Line, $"{column} holds \"{word}\", which isn't a number.");

        /// <summary>The value for a key in a list such as "318 1200; 86 100".</summary>
        public int Attribute(string column, int key) =>
            this[column].Split(';').Select(Words).Where(pair => pair is [var name, _] && ParseInt(name, column) == key)
            .Select(pair => ParseInt(pair[1], column)).FirstOrDefault();

        /// <summary>
        /// The index counts from 0, but the message counts values: index 4 in a cell of three
        /// reports 3 values where 5 are needed.
        /// </summary>
        private string Word(string column, int index) => Words(this[column]) is var words && index < words.Length ? words[index]
            : throw new SourceException(csv.File, row.Line, $"{column} has {words.Length} values, and the servers need {index + 1}.");

        private int[] Numbers(string cell, string column) => [.. Words(cell).Select(word => ParseInt(word, column))];

        /// <summary>
        /// Repeated spaces don't make empty words, so they can't shift the positions that Word
        /// counts.
        /// </summary>
        private static string[] Words(string cell) => cell.Split(' ', StringSplitOptions.RemoveEmptyEntries);

        private int ParseInt(string word, string column) =>
            word.Length == 0 ? 0
            : int.TryParse(word, CultureInfo.InvariantCulture, out var number) ? number
            : throw new SourceException(csv.File, row.Line, $"{column} holds \"{word}\", which isn't a whole number.");
    }
}
