using System.Collections;
using Common;
using VeRazov;

namespace Mirad;

// Photo mode, in which the player chooses what is shown.
public partial class GameSceneManager
{
    public const int HerosIndex = 0, MonstersIndex = 1, MountsIndex = 2, NpcsIndex = 3, OtherPlayersIndex = 4, CombatValueHUDIndex = 5,
        DragonIndex = 6, AllHUDIndex = 7, SettingIndexCount = 8;
    private const string PhotoPanel = "PhotoPanel";
    private const int CombatValueCanvas = 3;

    private static readonly int[] s_nameCanvases = [0, 1, 2, 4];

    /// <summary>
    /// What is shown, by the indices above; null before the first photo. Mount and dragon store the player's state; the last one hides instead.
    /// </summary>
    public static BitArray? m_photoSettings;

    private static BitArray PhotoSettings
    {
        get
        {
            // Scripts may set this to null.
            if (m_photoSettings is null) Reset();
            return m_photoSettings!;
        }
    }

    /// <summary>Restores the default choices.</summary>
    public static void Reset()
    {
        m_photoSettings ??= new(SettingIndexCount);
        for (var i = 0; i < SettingIndexCount; i++)
            if (i != DragonIndex) m_photoSettings[i] = i is not (MountsIndex or AllHUDIndex);
    }

    public void InitPhotoSetting()
    {
        Reset();
        if (localPlayer is not { } player) return;
        if (player.IsMoveState())
        {
            player.actionCmdController?.StopAction();
            player.stateAutomat?.RequestTransitionTo((uint)EntityState.Idle);
        }
        PhotoSettings[MountsIndex] = player.IsOnMount();
        PhotoSettings[DragonIndex] = player.IsTransformDragonState();
        Pose(player, true);
    }

    // In photos, wings and mounts use more detailed models.
    private static void Pose(Player player, bool poses)
    {
        player.DirtyAllSkin();
        player.SetFlag(ECharacterFlag.InPhotoState, poses);
        SinglePanelManger.Instance.inputControlPanel.OrNull()?.SetMountButtonShow(!poses);
    }

    public void PhotoSetting(int settingIndex, bool on)
    {
        var overHeads = SinglePanelManger.Instance.HudPanel.OrNull();
        switch (settingIndex)
        {
            case HerosIndex: localPlayer?.Relics?.Hide(Holder.Photo, !on); break;
            case MonstersIndex: ShowInPhotos(monsters, on); break;
            case NpcsIndex: ShowInPhotos(npcs, on); break;
            case OtherPlayersIndex: ShowInPhotos(remotePlayers, on); break;
            case CombatValueHUDIndex: overHeads?.EnableHUDCanvasType(CombatValueCanvas, on); break;
            case AllHUDIndex:
                foreach (var canvas in s_nameCanvases) overHeads?.EnableHUDCanvasType(canvas, !on);
                break;
            case MountsIndex when on && localPlayer is { MountState: > 0 } rider: rider.OnMount(); return;
            case MountsIndex: localPlayer?.GetOff(); return;
            default: return;
        }
        PhotoSettings[settingIndex] = on;
    }

    private static void ShowInPhotos(List<Character> characters, bool show)
    {
        foreach (var character in characters) ShowInPhotos(character, show);
    }

    private static void ShowInPhotos(Character character, bool show)
    {
        if (character.IsMonsterBoss()) return;
        character.SetActive(show);
        character.Hide(Holder.Photo, !show);
    }

    /// <summary>Characters that appear during photo mode are hidden according to its settings.</summary>
    private static void PhotoSettingCheck(Character character)
    {
        var shown = (CharacterType)character.GetCharacterType() switch
        {
            CharacterType.Monster => PhotoSettings[MonstersIndex],
            CharacterType.NPC => PhotoSettings[NpcsIndex],
            CharacterType.RemotePlayer => PhotoSettings[OtherPlayersIndex],
            _ => true,
        };
        if (!shown) ShowInPhotos(character, false);
    }

    /// <summary>Shows everything again. Does nothing outside photo mode, and keeps hidden what is hidden for other reasons.</summary>
    public void ResetPhotoSetting()
    {
        if (localPlayer is not { } player || !player.HasFlag(ECharacterFlag.InPhotoState)) return;
        // The panel's script has cleared the screen.
        UIManager.Instance.ShowBeHideScene();
        LuaCallCS.TryHideUIScene(PhotoPanel);
        Safely.Run(ShowEverything);
        Reset();
        Pose(player, false);
    }

    private void ShowEverything()
    {
        for (var i = 0; i < SettingIndexCount; i++) PhotoSetting(i, i != MountsIndex || PhotoSettings[i]);
        SinglePanelManger.Instance.HudPanel.OrNull()?.EnableAllCanvasType(true);
    }

    public void ClosePhotoPanel()
    {
        if (UIManager.Instance.FindUISceneByName(PhotoPanel) is LuaUIBaseExecutor panel) panel.SetActive(false);
    }
}
