/*
 * Runs the log against a temporary folder and reads back the files it leaves. Entries are written
 * some time after the call that logs them, so a test either calls Exit before it reads or polls
 * with WaitFor. A log makes one folder per run, which Run looks up, with one file per group in it.
 * The test class is created anew for each test case, so no two cases share a folder.
 */
using System.Text.RegularExpressions;
using Xunit;

namespace Mirad.Tests;

public sealed class LogFileTests : IDisposable
{
    private readonly string _root = Directory.CreateTempSubdirectory("log").FullName;

    public void Dispose() => Directory.Delete(_root, true);

    /// <summary>
    /// Looked up at every use; it fails unless exactly one run folder exists.
    /// </summary>
    private string Run => Assert.Single(Directory.GetDirectories(_root));

    [Fact]
    public void Early_entries_are_buffered_and_numbering_continues_after_closing()
    {
        using var log = new LogFile(_root);
        log.LogEx("Net../work", "early");
        log.LogEx("Net../work", "{0} of {1}", 2, 3);
        // The cast selects the overload for objects. The null leaves no entry and uses up no
        // number, so "late" becomes number 2.
        log.LogEx("Net../work", (object?)null);
        log.StartKivoLogFile();
        log.LogError("abc");
        // Waits until the error has reached the disk, so that the streams are open when they are
        // closed next.
        WaitFor(() => File.Exists(Run + "/default.txt") && new FileInfo(Run + "/default.txt").Length > 0);
        log.CloseStreams();
        log.LogEx("Net../work", "late");
        log.Exit();

        Assert.Matches(LogFile.LogFolderNamePattern, Path.GetFileName(Run));
        var text = File.ReadAllText(Run + "/Net.._work.txt");
        // The slash in the group name became an underscore, and the entry made after closing was
        // appended to the same file. Times are masked because they change from run to run.
        Assert.Equal("<0> -- Time: T\nearly\n\n<1> -- Time: T\n2 of 3\n\n<2> -- Time: T\nlate\n\n",
            Regex.Replace(text, @"Time: \d{4}-\d\d-\d\d \d\d-\d\d-\d\d \(\d{4}\)", "Time: T"));
        Assert.Matches(@"\nabc\n.*LogError.*\(at .*LogFile.Calls.cs: \d+\)\n", File.ReadAllText(Run + "/default.txt"));
        Assert.True(log.GetLogFileSizeInTotal(out var files) > text.Length);
        Assert.Equal(2, files);
    }

    [Fact]
    public void Every_group_has_a_file_of_its_own()
    {
        using var log = new LogFile(_root);
        log.Enable = true;
        // Replacing forbidden characters alone would merge a/b, a:b and a_b, ignoring case would
        // add A/B, and cutting long names would merge the two rows of x.
        string[] groups = ["网络", "战斗", "a/b", "a:b", "A/B", "a_b", new('x', 300), new('x', 301)];
        foreach (var group in groups) log.LogEx(group, "of " + group);
        log.Exit();
        var texts = Directory.GetFiles(Run).Select(File.ReadAllText).ToList();
        Assert.Equal(groups.Length, texts.Count);
        // The closing line break keeps the 300 x from matching inside the 301.
        Assert.All(groups, group => Assert.Single(texts, text => text.Contains($"\nof {group}\n")));
        Assert.Contains("of 网络", File.ReadAllText(Run + "/网络.txt"));
    }

    [Fact]
    public void Entries_logged_during_a_pause_are_written_afterwards()
    {
        using var log = new LogFile(_root);
        log.Enable = true;
        log.Pause(true);
        for (var i = 0; i < 2000; i++) log.LogEx("a", i);
        // The pause is never lifted, so Exit itself has to write what has piled up.
        log.Exit();
        Assert.Contains("\n1999\n", File.ReadAllText(Run + "/a.txt"));
    }

    [Fact]
    public void A_long_log_loses_its_beginning_and_keeps_its_end()
    {
        const int Half = 5 << 20;
        using var log = new LogFile(_root);
        log.Enable = true;
        for (var part = 1; part <= 3; part++)
        {
            log.LogEx("a", $"part {part}" + new string('x', Half));
            // Each part must be on disk before the next is logged. After the third only two are
            // left, so waiting for three would time out.
            WaitFor(() => log.GetLogFileSizeInTotal(out _) > Math.Min(part, 2) * Half);
        }
        log.Exit();
        Assert.Equal(["part 2", "part 3"], Directory.GetFiles(Run).Order().Select(file => Regex.Match(File.ReadAllText(file), "part .").Value));
    }

    [Fact]
    public void Errors_are_raised_even_while_the_log_is_off()
    {
        var heard = new List<string>();
        // The event is static: a handler left behind would hear errors of later tests as well,
        // hence the finally.
        LogFile.ErrorAnyThread += heard.Add;
        try
        {
            using var log = new LogFile(_root);
            log.Enable = false;
            log.LogErrorEx("a", "{0} of {1}", 2, 3);
            log.LogWarning("a warning");
            log.LogException(new IOException("the disk"));
            log.LogExceptionEx("a", new IOException("the net"));
            log.StartKivoLogFile();
            log.Exit();
        }
        finally
        {
            LogFile.ErrorAnyThread -= heard.Add;
        }
        // The warning raises nothing. The exceptions were never thrown, so their text has no stack
        // trace.
        Assert.Equal(["2 of 3", "System.IO.IOException: the disk", "System.IO.IOException: the net"], heard);
        Assert.Empty(Directory.GetFiles(Run));
    }

    [Fact]
    public void Entries_of_many_threads_are_written_once()
    {
        using var log = new LogFile(_root);
        log.StartKivoLogFile();
        Parallel.For(0, 8, thread =>
        {
            for (var i = 0; i < 1000; i++) log.LogEx("group" + i % 3, thread * 1000 + i);
        });
        log.Exit();
        // Only the messages are lines that parse as a number, the entry headers do not. Comparing
        // with the full range finds lost entries as well as doubled ones.
        var numbers = Directory.GetFiles(Run).SelectMany(File.ReadLines).Where(line => int.TryParse(line, out _)).Select(int.Parse);
        Assert.Equal(Enumerable.Range(0, 8000), numbers.Order());
    }

    [Theory]
    [InlineData("2020-01-02 03-04-05 (6789)", false)]
    [InlineData("2020-01-02 mine", true)]
    public void Only_old_log_folders_are_deleted(string name, bool stays)
    {
        var folder = Directory.CreateDirectory($"{_root}/{name}").FullName;
        // Written before the folder is dated, since adding a file can change the folder's time.
        File.WriteAllText(folder + "/a.txt", "old");
        using var log = new LogFile(_root);
        // Folders are as old as their files say on systems that keep no time of making.
        Directory.SetCreationTime(folder, DateTime.Now.AddHours(-169));
        log.ClearOldLogs();
        Assert.Equal(stays, Directory.Exists(folder));
    }

    private static void WaitFor(Func<bool> done) => Assert.True(SpinWait.SpinUntil(done, 60_000));
}
