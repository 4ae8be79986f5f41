/*
 * Loads the car's second model in the background, joins it to the car and loops one clip on it.
 * Load stores the callback, Arrive takes the model, and Harness attaches it and starts the clip. A
 * stored callback marks the animal as requested until Release clears it.
 */
using Common;
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The second model of a car: the animal that pulls it.</summary>
internal sealed class DraughtAnimal(Carrier car)
{
    private const float CrossFade = 0.2f;

    private Transform? m_monsterTf;
    private AnimationPlayer? m_monsterAnimPlayer;
    private Action<Transform>? _harness;
    /// <summary>
    /// Remembered even without a model, so a clip chosen during loading starts on arrival.
    /// </summary>
    private string _clip = "idle";

    /// <param name="harness">Joins the model to the car. Called when the model has loaded, and whenever the car gets a new body.</param>
    public void Load(Action<Transform> harness)
    {
        if (_harness != null || car.carBaseData is not { } row || ModelData.Get(row.MonsterBase) is not { Model.Length: > 0 } model)
            return;
        _harness = harness;
        GameAssetsLoader.LoadModelFromFileAsync("Prefabs/" + model.Model, Arrive);
    }

    private void Arrive(Transform? model)
    {
        if (model == null) return;
        // Release ran during loading, so the late model goes straight back to the loader.
        if (_harness == null)
        {
            GameAssetsLoader.Release(model);
            return;
        }
        (m_monsterTf, m_monsterAnimPlayer) = (model, EntitySkin.CreateAnimPlayer(model));
        Harness();
    }

    public void Harness()
    {
        if (m_monsterTf == null || car.transform == null) return;
        _harness!(m_monsterTf);
        KivoUtils.SetLayer(m_monsterTf, car.Layer, recursive: true);
        // Comes after the callback, which may have chosen another clip.
        Start();
    }

    public void Play(string clip)
    {
        if (clip == _clip) return;
        _clip = clip;
        Start();
    }

    private void Start() => m_monsterAnimPlayer?.Play(_clip, WrapMode.Loop, true, CrossFade, 1, 0);

    public void Release()
    {
        m_monsterAnimPlayer?.Reset();
        if (m_monsterTf != null)
        {
            EquipUtils.UnloadCharacterMatieral(m_monsterTf);
            GameAssetsLoader.Release(m_monsterTf);
        }
        (m_monsterTf, m_monsterAnimPlayer, _harness) = (null, null, null);
    }
}
