/*
 * Holds one byte array, sized by the slider, until Cancel drops it; hiding the page does that too.
 * The text is renewed after each action and, through Update, about every ten seconds.
 */
namespace Mirad;

/// <summary>Allocates a block of memory, to test the device under memory pressure.</summary>
public sealed class TarselMemoryAllocInfo : DebugTemplate
{
    private const float RefreshSeconds = 10;

    private byte[]? m_memoryBytes;
    private float updateDeltaTime;

    public TarselMemoryAllocInfo(GameObject template) : base(template, "Tarsel堆内存测试") => OfferSlider(1, 300, start: 1); // "Heap memory"

    public override void Do()
    {
        // The shift turns mebibytes into bytes: 300 gives 314,572,800. A block already held is
        // kept, even if the slider has moved since.
        m_memoryBytes ??= new byte[Chosen << 20];
        Refresh();
    }

    public override void Cancel()
    {
        m_memoryBytes = null;
        // Must follow the clearing of the field, which would otherwise keep the block reachable.
        GC.Collect();
        Refresh();
    }

    public override void Update(float dt)
    {
        updateDeltaTime += dt;
        if (updateDeltaTime <= RefreshSeconds) return;
        updateDeltaTime = 0;
        Refresh();
    }

    // "Allocated memory"
    private void Refresh() => contentText.Value = m_memoryBytes is null ? Memory : $"{Memory}\n当前分配内存：{m_memoryBytes.Length} Bytes";
}
