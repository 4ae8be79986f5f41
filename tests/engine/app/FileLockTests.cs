/*
 * Takes a lock on a file, tries to take it again while the first is still held, which must give
 * null, and reads the file's Unix permissions.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public sealed class FileLockTests : GameTest
{
    [Fact]
    public void A_lock_is_held_once_and_only_by_its_owner()
    {
        var file = Folder + "/lock";
        using var held = FileLock.TryTake(file);
        Assert.Null(FileLock.TryTake(file));
        // Whoever can read a file can lock it.
        if (!OperatingSystem.IsWindows()) Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
    }
}
