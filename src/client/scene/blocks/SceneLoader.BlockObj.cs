/*
 * Takes one prefab of a level block through loading, fading in, fading out and unloading. Come
 * requests the object through Load, and on later calls counts the wait or advances the fade; Leave
 * starts the fade-out and steps it until Unload can run. Both ways of loading end in SyncCall,
 * which clones the template and counts a bundle reference that Unload gives back. The fields
 * gameObject, asyncLoading and fadeMaterial hold the state that decides what the next call does.
 */
using Common;

namespace Mirad;

public sealed partial class SceneLoader
{
    /// <summary>An object in a block: it is loaded when the player comes near, fades in, and fades out before it is unloaded.</summary>
    private sealed class BlockObj(SceneLoader level, string filePath)
    {
        private const float DefaultAsyncloadingOverTime = 15;
        private const string Template = ".prefab", ColorName = "_Color", MaskName = "_MaskTex";
        private const string TransparentShader = "Carvane/Environment/TerrainObject-Transparent", MaskedShader = TransparentShader + "-Mask";

        private readonly string name = Path.GetFileNameWithoutExtension(filePath);
        private readonly FileClasses? objFileClasses = Resources.GetAssetFileClasses(filePath, Template);
        private GameObject? gameObject;
        private MeshRenderer? meshRender;
        private bool asyncLoading;
        private float asyncLoadingTime;
        // The renderer's own material, and the one that replaces it during a fade.
        private Material? cachedMaterial, fadeMaterial;
        private Color materialColor = Color.White;

        private string FullPath => ResourcesUtils.GetAssetFullPath(filePath, Template);

        private static ResourcesManager Resources => ResourcesManager.sharedInstance;

        /// <summary>
        /// The fade material doubles as the flag: it is set only while a fade runs, and EndFade
        /// clears it.
        /// </summary>
        private bool fadeChanging => fadeMaterial != null;

        public bool CanUnload => gameObject != null && !asyncLoading && !fadeChanging;

        /// <summary>Called on each update in range. True when it had to request the object.</summary>
        public bool Come(float dt, bool useAsync)
        {
            if (!useAsync)
            {
                // It has to be there at once, so nobody waits for a running request or a fade.
                asyncLoading = false;
                // Puts the renderer's own material back, so an object caught in mid-fade is solid
                // at once.
                EndFade();
            }
            if (asyncLoading)
            {
                asyncLoadingTime += dt;
                // With no object there yet, Unload only drops the request, and the next Come asks
                // again.
                if (asyncLoadingTime > DefaultAsyncloadingOverTime) Unload();
                return false;
            }
            if (gameObject != null)
            {
                // Does nothing without a fade. If the player returns during a fade-out, the same
                // fade turns round: from alpha 0.4 it climbs again, without a jump.
                UpdateFadeEffect(1);
                return false;
            }
            Load(useAsync);
            return true;
        }

        /// <summary>Called on each update after the block's lifetime has expired.</summary>
        public void Leave()
        {
            // A running request isn't cancelled here. If its object then arrives and starts its
            // fade at alpha 0, the first step down ends that fade and unloads it.
            if (CanUnload) StartDisappear();
            else if (UpdateFadeEffect(-1)) Unload();
        }

        public void Load(bool async)
        {
            if (async) AsyncLoad();
            else SyncLoad();
        }

        /// <summary>
        /// Loads through the file classes if they are known and the asset exists at its full path,
        /// otherwise by path and extension.
        /// </summary>
        private void SyncLoad() => SyncCall(objFileClasses != null && ResourcesUtils.ExistAsset(FullPath)
            ? Resources.SyncLoadFileAssets(objFileClasses)
            : Resources.SyncLoadAsset(filePath, Template));

        private void AsyncLoad()
        {
            asyncLoading = true;
            asyncLoadingTime = 0;
            // The flag must be set before this, because Arrive does nothing without it. Arrive is
            // called directly when there is nothing to download.
            if (!DownLoadAssetHelper.NeedsDownload(FullPath, Arrive)) Arrive();
        }

        private void Arrive()
        {
            // Checked again, since Unload or a synchronous Come may have dropped the request
            // during the download.
            if (asyncLoading) Resources.AsyncLoadAsset(filePath, Template, AsyncCall, kind: ClassesType.PREFAB);
        }

        private void AsyncCall(EngineObject? asset, AssetBundleInfo? bundle)
        {
            // The object may load after the map was left, or after another request has finished.
            if (!asyncLoading || asset is not GameObject) return;
            asyncLoading = false;
            asyncLoadingTime = 0;
            SyncCall(asset);
            // Must follow SyncCall, which sets the renderer that the fade needs. The synchronous
            // path skips this, so its objects appear solid.
            ModifyAlpha(0);
        }

        private void SyncCall(EngineObject? asset)
        {
            // Without a usable template gameObject stays null and no reference is counted, so the
            // next Come requests it again.
            if (asset is not GameObject template) return;
            Resources.UpdateBundleReferenceCount(objFileClasses, 1, true);
            gameObject = EngineObject.Clone(template);
            meshRender = gameObject.Get<MeshRenderer>();
            if (meshRender != null) level.TakeLightmap(meshRender, name, true);
        }

        /// <summary>Objects that can't fade are removed at once.</summary>
        public void StartDisappear()
        {
            ModifyAlpha(1);
            // No fade has started if there is no renderer, no material on it or no fade material
            // to be had.
            if (!fadeChanging) Unload();
        }

        /// <summary>Starts a fade, with a separate material.</summary>
        private void ModifyAlpha(float alpha)
        {
            if (meshRender == null || meshRender.SharedMaterial is not { } solid) return;
            // A mask texture decides first; next, a material with a colour property keeps its own
            // shader; the rest get the plain transparent one.
            var shader = solid.HasProperty(MaskName) ? MaskedShader : solid.HasProperty(ColorName) ? solid.Shader.Name : TransparentShader;
            if (MaterialManager.Instance.Get(shader) is not { } fading) return;
            (cachedMaterial, fadeMaterial) = (solid, fading);
            // Copied first, so that the queue and colour set below are kept.
            fading.CopyFrom(solid);
            fading.RenderQueue = (int)RenderQuequeConfig.SceneTranparent;
            materialColor = fading.GetColor(ColorName);
            materialColor.a = alpha;
            fading.Set(ColorName, materialColor);
            meshRender.SharedMaterial = fading;
        }

        /// <summary>True when a fade has finished.</summary>
        public bool UpdateFadeEffect(int sign) => UpdateMaterialAlpha(sign * FadeChangeValue);

        private bool UpdateMaterialAlpha(float step)
        {
            if (fadeMaterial == null) return false;
            materialColor.a += step;
            fadeMaterial.Set(ColorName, materialColor);
            // The sign of the step picks the end. With steps of 0.25, a fade from 0 to 1 or from 1
            // to 0 finishes on the fourth call.
            if (step > 0 ? materialColor.a < 1 : materialColor.a > 0) return false;
            EndFade();
            return true;
        }

        private void EndFade()
        {
            if (fadeMaterial == null) return;
            // Comes before Free, so the renderer no longer uses the material when it is handed
            // back.
            if (meshRender != null) meshRender.SharedMaterial = cachedMaterial;
            MaterialManager.Instance.Free(fadeMaterial);
            cachedMaterial = fadeMaterial = null;
        }

        public void Unload()
        {
            asyncLoading = false;
            asyncLoadingTime = 0;
            // Without an object no reference was counted, so stopping here keeps the count
            // balanced and makes repeated calls harmless.
            if (gameObject == null) return;
            EndFade();
            if (meshRender != null) level.m_listSceneMeshRenders.Remove(meshRender);
            KivoUtils.DestroyObject(gameObject);
            (gameObject, meshRender) = (null, null);
            Resources.UpdateBundleReferenceCount(objFileClasses, -1, true);
        }
    }
}
