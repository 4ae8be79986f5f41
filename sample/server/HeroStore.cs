using System.Text;
using System.Text.Json;

namespace Mirad.Sample;

/// <summary>All characters of the server, saved to one file.</summary>
public sealed class HeroStore
{
    private const int MaxHeroes = 4;
    private const int MaxNameLength = 14;

    private readonly string _file;
    private readonly List<Hero> _heroes = [];

    public HeroStore(string file)
    {
        _file = file;
        if (!File.Exists(file)) return;
        try
        {
            _heroes = JsonSerializer.Deserialize<List<Hero>>(File.ReadAllText(file)) ?? [];
        }
        catch (JsonException mistake)
        {
            throw new InvalidDataException(
                $"{file}:{mistake.LineNumber + 1}: the list of characters is invalid. Fix the file, or move it away to start without characters.");
        }
    }

    public List<Hero> Of(string account) => [.. _heroes.Where(hero => hero.Account == account)];

    public bool IsFree(string name) => !_heroes.Any(hero => hero.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>Null if the character is refused, for one of these reasons.</summary>
    public Hero? Create(string account, string name, byte sex, CareerPlan career, out string refusal)
    {
        name = name.Trim();
        refusal = name.Length is 0 or > MaxNameLength ? $"a name has 1 to {MaxNameLength} letters"
            : !name.EnumerateRunes().All(IsReadable) ? "the name has symbols that not everybody can read"
            : !IsFree(name) ? "the name is taken"
            : Of(account).Count >= MaxHeroes ? $"the account has {MaxHeroes} characters already"
            : "";
        if (refusal.Length > 0) return null;
        var id = _heroes.Count == 0 ? 1001 : _heroes.Max(hero => hero.Id) + 1;
        var hero = new Hero { Id = id, Account = account, Name = name, Sex = sex, Career = career.Id, Hp = career.Hp };
        _heroes.Add(hero);
        return hero;
    }

    // Thai has vowels and tones that aren't letters. Angle brackets are text markup, square brackets make links, and fonts lack most other
    // symbols.
    private static bool IsReadable(Rune letter) =>
        Rune.IsLetterOrDigit(letter) || letter.Value is >= 0xE31 and <= 0xE4E
        || letter.Value < 128 && !Rune.IsControl(letter) && letter.Value is not ('<' or '>' or '[' or ']');

    /// <summary>True if the last save failed.</summary>
    public bool IsUnsaved { get; private set; }

    public void Save()
    {
        IsUnsaved = true;
        // Written to a temporary file first, so that a crash leaves the old file intact.
        File.WriteAllText(_file + ".new", JsonSerializer.Serialize(_heroes));
        File.Move(_file + ".new", _file, overwrite: true);
        IsUnsaved = false;
    }
}
