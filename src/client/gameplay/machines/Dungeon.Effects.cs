using Common;
using ZuzOzidi;

namespace Mirad;

// Effects aren't attached to the machine; they stay where it stood when they were requested.
public abstract partial class Dungeon
{
    public const string m_EffectPath = "machine/";

    /// <param name="effect">Null when there is none.</param>
    protected delegate void ActiveVFXAction(VFXffect? effect);

    private uint m_idleEffect;
    // Identifies the latest request, so that an idle effect that loads after the machine has fired or gone is discarded.
    private int _idleRequest;

    public override bool PlayBirthEffect()
    {
        if (string.IsNullOrEmpty(dungeonData.BornEffect))
        {
            Listeners.Tell(BirthEndAction);
            return false;
        }
        LoadEffect(dungeonData.BornEffect, effect =>
        {
            if (effect?.HasEnd == true) effect.OnFinish = _ => EndBirth();
            effect?.Play(true, true);
            // A machine whose effect is missing works all the same.
            if (effect?.HasEnd != true) EndBirth();
        });
        return true;
    }

    private void EndBirth()
    {
        if (!IsGone) Listeners.Tell(BirthEndAction);
    }

    protected void LoadIdleEffect()
    {
        DropIdleEffect();
        var request = _idleRequest;
        LoadEffect(dungeonData.IdleEffect, effect =>
        {
            if (effect == null) return;
            if (request != _idleRequest) VFXManager.Instance.Remove(effect);
            else if (effect.Play(false)) m_idleEffect = effect.id;
        }, lasts: true);
    }

    private void DropIdleEffect()
    {
        _idleRequest++;
        RemoveEffect(ref m_idleEffect);
    }

    protected void LoadActiveEffect(ActiveVFXAction? callback = null)
    {
        DropIdleEffect();
        LoadEffect(dungeonData.ActiveEffect, effect =>
        {
            effect?.Play(true, true);
            callback?.Invoke(effect);
        });
    }

    /// <param name="lasts">It is still wanted after a download; otherwise the machine goes on without it.</param>
    private void LoadEffect(string? text, ActiveVFXAction arrived, bool lasts = false)
    {
        var (name, anchor) = EffectAt(text ?? "", ignoreCase: false);
        if (name.Length == 0 || anchor == null)
        {
            arrived(null);
            return;
        }
        var (place, turn) = (anchor.Position, anchor.Rotation);
        VFXManager.Instance.AsyncRequireLoad<VFXffect>(m_EffectPath + name, effect =>
        {
            effect?.transform!.SetParent(null);
            effect?.transform!.SetPositionAndRotation(place, turn);
            arrived(effect);
        }, missing: lasts ? null : () => arrived(null));
    }

    /// <summary>Plays the active effect lying on the ground, for flags and tombs that fall.</summary>
    protected void PlayFallEffect()
    {
        if (string.IsNullOrEmpty(dungeonData.ActiveEffect)) return;
        var id = PlayPointVFX(m_EffectPath + dungeonData.ActiveEffect, position, scaleSize: BodyScale);
        KivoUtils.SetLayer(VFXManager.Instance.Get(id)?.transform, LayerUtils.OnTerrainObjs, recursive: true);
    }
}
