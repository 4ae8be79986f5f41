using VeRazov;

namespace Mirad;

// Concerns of the scene that are not built yet.
public partial class GameSceneManager
{
    // Machines, cars and statues.
    private Character? LoadRemoteConvoyCar(CharacterUtils.CarrierInitInfo record) => Unbuilt.Report<Character?>();
    private Character? LoadLocalConvoyCar(CharacterUtils.CarrierInitInfo record) => Unbuilt.Report<Character?>();
}
