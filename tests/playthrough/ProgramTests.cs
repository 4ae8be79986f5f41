/*
 * Starts the built executables as separate processes and judges them by exit code, output and
 * files. One test gives options that cannot be understood, one takes the output away, and one
 * holds the game's lock to see how a second start behaves. That last one needs its folders, lock
 * and version file ready before the process starts, as the program meets them on its way up.
 */
using System.Diagnostics;
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>The program itself, with its command line.</summary>
public sealed class ProgramTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("program").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Theory]
    [InlineData("--size", "1280")]
    [InlineData("--size", "1280x0")]
    [InlineData("--after", "soon")]
    [InlineData("--colour", "red")]
    public async Task What_it_does_not_understand_is_named_with_the_help(string option, string value)
    {
        using var program = Process.Start(new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "mirad"), [option, value])
        {
            RedirectStandardOutput = true,
        })!;
        // Read to the end before waiting, since a program that fills the pipe would otherwise
        // never exit.
        var said = await program.StandardOutput.ReadToEndAsync(TestContext.Current.CancellationToken);
        await program.WaitForExitAsync(TestContext.Current.CancellationToken);
        Assert.Equal(2, program.ExitCode);
        Assert.StartsWith($"Not understood: {option} {value}\nmirad [options]", said);
    }

    [Theory]
    [InlineData("mirad --help > /dev/full 2>&1", 0)]
    [InlineData("mirad --help >&-", 0)]
    [InlineData("play-sample > /dev/full 2>&1", 2)]
    public async Task An_output_that_takes_nothing_does_not_end_it(string command, int code)
    {
        // The shell sets up the redirection: writes to /dev/full fail as on a full disk, and >&-
        // closes the output. The exit code of sh is that of the command.
        using var program = Process.Start(new ProcessStartInfo("sh", ["-c", "./" + command]) { WorkingDirectory = AppContext.BaseDirectory })!;
        await program.WaitForExitAsync(TestContext.Current.CancellationToken);
        Assert.Equal(code, program.ExitCode);
    }

    [Theory]
    [InlineData(false, "The game is already running.")]
    [InlineData(true, "picture.png: 1280 x 720")]
    public async Task A_second_start_waits_for_a_game_that_ends_and_else_says_that_it_runs(bool ends, string answer)
    {
        // The second folder is where the program keeps its data: XDG_DATA_HOME points at _folder,
        // and the name goes with the game "test" in LocalVersion.xml.
        var (assets, player) = (Directory.CreateDirectory(_folder + "/assets").FullName, Directory.CreateDirectory(_folder + "/mirad-test").FullName);
        File.WriteAllText(assets + "/LocalVersion.xml", "<local_info><game>test</game></local_info>");
        using var other = FileLock.TryTake(player + "/lock")!;
        using var program = Process.Start(new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "mirad"),
            ["--assets", assets, "--hidden", "--picture", _folder + "/picture.png", "--after", "0"])
        {
            Environment = { ["XDG_DATA_HOME"] = _folder, ["MIRAD_DATA"] = "", ["LANG"] = "en_US.UTF-8" },
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        })!;
        var said = new TaskCompletionSource();
        program.OutputDataReceived += Hear;
        program.ErrorDataReceived += Hear;
        program.BeginOutputReadLine();
        program.BeginErrorReadLine();
        await Task.Delay(1000, TestContext.Current.CancellationToken);
        // After a second with the lock held, the program may not have made any folder in the
        // player's data.
        Assert.Empty(Directory.GetDirectories(player));
        // Releasing the lock lets the waiting program go on to its picture; otherwise it has to
        // say that the game is running.
        if (ends) other.Dispose();
        try
        {
            await said.Task.WaitAsync(TimeSpan.FromMinutes(2), TestContext.Current.CancellationToken);
        }
        finally
        {
            // It shows a box until the player closes it.
            program.Kill();
            await program.WaitForExitAsync(TestContext.Current.CancellationToken);
        }

        void Hear(object sender, DataReceivedEventArgs line)
        {
            // Data is null at the end of a stream. Both streams report here, and TrySetResult
            // allows a second match.
            if (line.Data?.Contains(answer) == true) said.TrySetResult();
        }
    }
}
