using Mirad;
using Mirad.Engine;

namespace ZuzOzidi;

public partial class EntitySkin
{
    /// <summary>One slot of a skin: the requested model, and the current one.</summary>
    public sealed class EquipInfo
    {
        /// <summary>The slot has to be refreshed.</summary>
        public bool dirty;
        public bool hide;
        public int dataId;
        /// <summary>-1 for none.</summary>
        public int modelId = -1;
        /// <summary>The model's name, once the skin has looked it up.</summary>
        public string model = "";
        /// <summary>Id of the current load; 0 for none.</summary>
        public uint asyncId;
        /// <summary>The path of the model that is shown.</summary>
        public string res = "";
        public EquipmentType type;
        /// <summary>The level of detail of the model that is shown; None forces a reload.</summary>
        public ModelLODLevel lod = ModelLODLevel.None;
        public SlotTool.Slot slot = SlotTool.Slot.UnDefined;
        public Transform? equip;

        public bool IsBusy => dirty || asyncId != 0;

        internal void MakeDirty()
        {
            dirty = true;
            lod = ModelLODLevel.None;
        }

        public void Reset(bool unloadModel)
        {
            if (unloadModel && equip != null) GameAssetsLoader.Release(equip);
            equip = null;
            dataId = 0;
            modelId = -1;
            dirty = hide = false;
            res = "";
            lod = ModelLODLevel.None;
            slot = SlotTool.Slot.UnDefined;
        }

        /// <summary>A new animation player for the model's clips; null when it has none.</summary>
        public AnimationPlayer? GetAnimationPlayer()
        {
            if (equip == null) return null;
            var clips = equip.GameObject.GetInChildren<ClipPlayer>(true);
            if (clips == null) return null;
            var player = new AnimationPlayer();
            player.Initialize(clips);
            return player;
        }
    }
}
