namespace VeRazov;

public partial class Character
{
    /// <summary>Leaves a picture of the character behind that fades.</summary>
    public void CreatePhantom() => Unbuilt.Report();
}
