using Common;
using Mirad;
using UniCinematic;

namespace VeRazov;

// The short films of bosses. Where one is missing, what comes after it comes at once.
public partial class Monster
{
    private const int WholeTree = 100, PanelsBehindFilms = 20;

    protected virtual void LoadBornCinematic(string path) => Unbuilt.Report();

    /// <summary>Plays one of the films of the monster's death, once in its life.</summary>
    /// <param name="callBack">Runs at the end of the film, or at once without one.</param>
    /// <returns>Whether there are films for it.</returns>
    public bool TryPlayDeadCinematicEffect(Action? callBack)
    {
        if (MonsterBaseData is not { } row || HasFlag(ECharacterFlag.MonsterBossDeadCinematic)) return false;
        SetFlag(ECharacterFlag.MonsterBossDeadCinematic, true);
        if (string.IsNullOrEmpty(row.DeadCinematicsPath) || GameSettingManager.Instance.HideDeadCinematic)
        {
            callBack?.Invoke();
            return false;
        }
        string[] names = row.DeadCinematicsPath.Split('|');
        string model = ModelData.Get(ModelId)?.Model ?? "";
        string file = $"Cinematics/{model[(model.IndexOf('/') + 1)..]}_cinematic.byte";
        if (model.Length == 0 || !PlayFilm(file, names[Dice.Range(0, names.Length)], true, End)) callBack?.Invoke();
        return true;

        void End()
        {
            callBack?.Invoke();
            MonsterDrop();
            GameSig.Dymic.emit_OnFeatureEnd();
        }
    }

    /// <summary>Plays how the monster gets away.</summary>
    private void TryPlayEscapeRunCinematic(string cinematicName, Action endCall)
    {
        if (!PlayFilm("Cinematics/" + Scene.mapsettingData?.CinematicBin, cinematicName, false, endCall)) endCall();
    }

    private bool PlayFilm(string file, string name, bool cameraBindHost, Action end)
    {
        var film = new PrivateCinematic(this);
        if (!film.LoadCinematic(ResourcesUtils.GetAssetRealPath(file))) return false;
        DisposeCinematic();
        m_cinematic = film;
        Scene.localPlayer?.StopCinematic();
        return PlayCinematic(name, () => ShowFilm(true), () =>
        {
            ShowFilm(false);
            end();
        }, cameraBindHost);
    }

    private static void ShowFilm(bool runs)
    {
        if (runs)
        {
            Scene.ClosePhotoPanel();
            UIManager.Instance.HideTopScene(PanelsBehindFilms);
        }
        else UIManager.Instance.ShowBeHideScene();
        if (Scene.localPlayer?.transform is { } player) KivoUtils.SetLayer(player, runs ? LayerUtils.Cinematic : LayerUtils.LocalPlayer, true, WholeTree);
        BattleManager.Instance.IsPaused = runs;
    }
}
