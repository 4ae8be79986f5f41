/*
 * Compares the block pool with the runtime's shared array pool in two patterns. The first returns
 * a buffer before it takes another, so one cached buffer is enough.
 */
using System.Buffers;
using Common;

namespace Mirad.Benchmarks;

/// <summary>Takes and returns a pooled buffer.</summary>
internal static class PoolSpeed
{
    public static IEnumerable<(string Name, Action Ours, Action Peer)> All()
    {
        yield return ("borrow and return 200 bytes", () =>
        {
            var block = BlockPool.sharedInstance.Allocate(200);
            BlockPool.sharedInstance.Free(ref block);
        }, () => ArrayPool<byte>.Shared.Return(ArrayPool<byte>.Shared.Rent(200)));

        // The number of buffers in use in a busy frame.
        var held = new byte[]?[64];
        // Here 64 buffers are out at the same time, so a pool has to keep that many to avoid
        // allocating. Both sides reuse the same slots.
        yield return ("borrow 64 buffers, then return them", () =>
        {
            for (var i = 0; i < held.Length; i++) held[i] = BlockPool.sharedInstance.Allocate(200);
            for (var i = 0; i < held.Length; i++) BlockPool.sharedInstance.Free(ref held[i]);
        }, () =>
        {
            for (var i = 0; i < held.Length; i++) held[i] = ArrayPool<byte>.Shared.Rent(200);
            for (var i = 0; i < held.Length; i++) ArrayPool<byte>.Shared.Return(held[i]!);
        }
        );
    }
}
