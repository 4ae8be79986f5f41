namespace Mirad;

/// <summary>Where the headers below an opened one go.</summary>
public enum UITreeAligment
{
    /// <summary>To the lower edge of the group.</summary>
    TopBottom = 0,

    /// <summary>Right behind the opened entries.</summary>
    Heel = 1,
}
