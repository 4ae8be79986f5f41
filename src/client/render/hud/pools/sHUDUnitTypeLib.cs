using Mirad;

namespace HUD.NHUD;

/// <summary>The panel's templates for units, the canvas for each one's copies, and the paths of their text and images.</summary>
internal sealed class sHUDUnitTypeLib
{
    /// <param name="Text">The path to the text; null without one.</param>
    /// <param name="Image0">The path of the image; for a bar, that of its value.</param>
    /// <param name="Image1">For a bar, the path of the part that was lost just now.</param>
    public sealed record Template(Transform? Node, Transform? Canvas, string? Text = null, string? Image0 = null, string? Image1 = null);

    private const string Itself = "";

    private readonly Template levelUnit, barUnit, lbarUnit, nameUnit, dynamicUnit, titleUnit, achiTitleUnit, guildUnit, vipUnit, offcialRank,
        nameExUnit, buffUnit, campMarkedUnit, emoji, specNameUnit, dropOwnUnit, petStar, holyShield;

    public sHUDUnitTypeLib(Transform library, Transform runtimeRoot)
    {
        // Elements with the same texture are on the same canvas.
        var textTransform = runtimeRoot.Find("TextCanvas");
        var universalTexturesTransform = runtimeRoot.Find("UniversalTexturesCanvas");
        var nameTitleTransform = runtimeRoot.Find("NameTitleCanvas");
        var othersTransform = runtimeRoot.Find("OthersCanvas");

        (nameUnit, specNameUnit, titleUnit, guildUnit) = (Line("NameUnit"), Line("SpecNameUnit"), Line("TitleUnit"), Line("GuildUnit"));
        (barUnit, lbarUnit, holyShield) = (Bar("BarUnit"), Bar("LBarUnit"), Bar("HolyShield"));
        (achiTitleUnit, offcialRank, buffUnit) = (Sign("AchiTitleUnit"), Sign("ORUnit"), Sign("BuffUnit"));
        (dropOwnUnit, petStar) = (Sign("DropOwnUnit"), Sign("PetStar"));
        (dynamicUnit, vipUnit, campMarkedUnit) = (Other("DynamicUnit", "Text"), Other("VIPUnit", "Text"), Other("CampMarkUnit", "Text"));
        (levelUnit, nameExUnit, emoji) = (Other("LevelUnit", "LevelValue"), Other("NameExUnit", "NameUnit"), Other("EmojiUnit", null));

        Template Line(string name) => new(library.Find(name), textTransform, Itself);
        Template Bar(string name) => new(library.Find(name), universalTexturesTransform, null, "BarAnim/Bar", "BarAnim");
        Template Sign(string name) => new(library.Find(name), nameTitleTransform, null, Itself);
        Template Other(string name, string? text) => new(library.Find(name), othersTransform, text, Itself);
    }

    /// <summary>Null for the kinds without a piece of their own.</summary>
    public Template? Of(eHUDUnitType unitType) => unitType switch
    {
        eHUDUnitType.Level => levelUnit,
        eHUDUnitType.Bar => barUnit,
        eHUDUnitType.LBar => lbarUnit,
        eHUDUnitType.Name => nameUnit,
        eHUDUnitType.Dynamic => dynamicUnit,
        eHUDUnitType.Title => titleUnit,
        eHUDUnitType.AchiTitle => achiTitleUnit,
        eHUDUnitType.Faction => guildUnit,
        eHUDUnitType.Vip => vipUnit,
        eHUDUnitType.Honour => offcialRank,
        eHUDUnitType.NameEx => nameExUnit,
        eHUDUnitType.Buff => buffUnit,
        eHUDUnitType.CampMarked => campMarkedUnit,
        eHUDUnitType.Emoji => emoji,
        eHUDUnitType.SpecName => specNameUnit,
        eHUDUnitType.DropOwn => dropOwnUnit,
        eHUDUnitType.PetStar => petStar,
        eHUDUnitType.HolyShield => holyShield,
        _ => null,
    };
}
