/*
 * Loads the model asynchronously and keeps it with its clips and the harness callback until
 * Release. Load sets the callback, Arrive stores the model, and Harness joins it to the car and
 * starts the current clip.
 */
using Common;
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The second model of a car: the animal before it.</summary>
sealed class DraughtAnimal(Carrier car)
{
    private const float CrossFade = 0.2f;

    private Transform? _model;
    private AnimationPlayer? _clips;
    private Action<Transform>? _harness;
    private string _clip = "idle";

    /// <param name="harness">Joins the model to the car: when it has come, and whenever the car has a new body.</param>
    public void Load(Action<Transform> harness)
    {
        // A set callback means that a load is running or done, so a second call does nothing.
        if (_harness != null || car.carBaseData is not { } row || ModelData.Get(row.MonsterBase) is not { Model.Length: > 0 } model) return;
        _harness = harness;
        GameAssetsLoader.LoadModelFromFileAsync("Prefabs/" + model.Model, Arrive);
    }

    private void Arrive(Transform? model)
    {
        if (model == null) return;
        // Release came while the model was loading, so nobody else would give it back.
        if (_harness == null)
        {
            GameAssetsLoader.Release(model);
            return;
        }
        (_model, _clips) = (model, EntitySkin.CreateAnimPlayer(model));
        Harness();
    }

    public void Harness()
    {
        if (_model == null || car.transform == null) return;
        _harness!(_model);
        KivoUtils.SetLayer(_model, car.Layer);
        Start();
    }

    public void Play(string clip)
    {
        if (clip == _clip) return;
        // Remembered even before the model has come; Harness starts it then.
        _clip = clip;
        Start();
    }

    private void Start() => _clips?.Play(_clip, WrapMode.Loop, true, CrossFade, 1, 0);

    public void Release()
    {
        _clips?.Reset();
        if (_model != null) GameAssetsLoader.Release(_model);
        (_model, _clips, _harness) = (null, null, null);
    }
}
