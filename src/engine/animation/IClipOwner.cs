namespace Mirad.Engine;

/// <summary>A component whose clips can be defined within its element in a template.</summary>
internal interface IClipOwner
{
    Clip? DefaultClip { get; set; }

    void AddClip(Clip clip, string? name = null);
}
