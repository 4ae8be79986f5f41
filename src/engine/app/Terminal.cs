using System.Text;

namespace Mirad.Engine;

/// <summary>An output of the program, which goes on when its terminal has closed or the disk is full: what can't be written is dropped.</summary>
public sealed class Terminal : TextWriter
{
    private readonly TextWriter _console;

    private Terminal(TextWriter console) => _console = console;

    /// <summary>Call it first, as others may keep the console's own outputs.</summary>
    public static void Open()
    {
        Console.SetOut(new Terminal(Console.Out));
        Console.SetError(new Terminal(Console.Error));
    }

    public override Encoding Encoding => _console.Encoding;

    public override void Write(char letter) => Write($"{letter}");

    // In one write, so that the lines of several programs don't mix.
    public override void WriteLine(string? line) => Write(line + NewLine);

    public override void Write(string? text)
    {
        try
        {
            _console.Write(text);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) // The latter if it was closed from the start.
        {
        }
    }
}
