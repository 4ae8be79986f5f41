namespace Mirad;

/// <summary>A player's row in a ranking.</summary>
internal static class RankRow
{
    /// <summary>The ranks up to this one show a medal instead of the number.</summary>
    public const int Medals = 3;

    private const string m_rankImagePath = "CityTextures/YM_PaiST";

    public static void Fill(Transform row, uint rank, string? player, string? guild, ulong battleValue, ulong value)
    {
        var medal = row.At<Image>("Num/Image");
        medal.Show(rank <= Medals);
        if (rank <= Medals) SpriteLoader.SetSprite(medal, m_rankImagePath + rank);
        row.Write("Num/Text", $"{rank}").Show(rank > Medals);
        row.Write("Player", player);
        row.Write("Guild", guild);
        row.Write("Battle", $"{battleValue}");
        row.Write("Damage", $"{value}");
    }
}
