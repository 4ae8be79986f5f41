namespace Mirad.Sample;

/// <summary>Plays a piece on strings, a flute and soft pipes, with what is heard around them.</summary>
internal sealed class Ensemble(Score score, Score.Piece piece)
{
    // While the last note of a call fades.
    private const float SecondsAfterCall = 1.2f;

    // A very high d, which fits the town's key.
    private const int Cricket = 74;

    private readonly SoundFile _sound = new(piece.Bars * score.SecondsOfBar + (piece.Loops ? 0 : SecondsAfterCall), piece.Loops);
    private readonly Random _dice = new(1);

    // Calls are heard above the music.
    private readonly float _loudness = piece.Loops ? 1 : 1.75f;

    public byte[] Play()
    {
        foreach (var tone in piece.Strings)
            for (var i = 0; i < tone.Notes.Length; i++)
                Pluck(tone.Start, tone.Notes[i], (tone.Start % 1 == 0 ? 0.16f : 0.14f) / MathF.Sqrt(tone.Notes.Length), 0.35f, i * 0.03f);
        foreach (var tone in piece.Flute)
            foreach (var note in tone.Notes)
                _sound.Blow(Seconds(tone.Start), Seconds(tone.Length), note, 0.115f * _loudness / tone.Notes.Length);
        PluckChords();
        HoldChords();
        for (var bar = 0; bar < piece.Bars; bar++) PlayAround(Seconds(bar));
        return _sound.InHall().ToWav();
    }

    private float Seconds(float bars) => bars * score.SecondsOfBar;

    /// <summary>By a hand, which is never quite even.</summary>
    private void Pluck(float start, int note, float loudness, float bright, float late = 0, float fade = 1.6f)
    {
        loudness *= _loudness * (0.9f + 0.2f * _dice.NextSingle());
        _sound.Pluck(Seconds(start) + late + 0.012f * _dice.NextSingle(), note, loudness, fade, bright);
    }

    private void PluckChords()
    {
        foreach (var chord in piece.Chords.Where(chord => chord.Notes.Length > 0))
        {
            // A chord may take half a bar, or two.
            var count = Math.Max(1, (int)MathF.Round(chord.Length * score.Pluck.Count));
            for (var i = 0; i < count; i++)
            {
                var place = (score.Pluck[i % score.Pluck.Count] - 1) % chord.Notes.Length;
                Pluck(chord.Start + (float)i / score.Pluck.Count, chord.Notes[place], i == 0 ? 0.1f : 0.06f, 0.25f, fade: 1.2f);
            }
        }
    }

    /// <summary>The upper notes. One that the next chord has too goes on.</summary>
    private void HoldChords()
    {
        for (var i = 0; i < piece.Chords.Count; i++)
        {
            foreach (var note in piece.Chords[i].Notes.Skip(1))
            {
                if (i > 0 && Holds(i - 1, note)) continue;
                var (last, start) = (i, piece.Chords[i].Start);
                while (last + 1 < piece.Chords.Count && Holds(last + 1, note)) last++;
                _sound.Blow(Seconds(start), Seconds(piece.Chords[last].Start + piece.Chords[last].Length - start), note, 0.015f, 0.6f);
            }
        }

        bool Holds(int chord, int note) => piece.Chords[chord].Notes.Skip(1).Contains(note);
    }

    private void PlayAround(float at)
    {
        foreach (var beat in score.Drum.Tones)
            foreach (var note in beat.Notes) _sound.Knock(at + Seconds(beat.Start), SoundFile.PitchOf(note), beat.Start == 0 ? 0.25f : 0.16f);
        // Gusts and showers overlap, so that they never end.
        if (score.Around == "wind") _sound.Rush(at, Seconds(2), 200, 450, 0.01f + 0.02f * _dice.NextSingle());
        if (score.Around == "rain") _sound.Rush(at, Seconds(2), 1800, 2800, 0.006f + 0.004f * _dice.NextSingle());
        if (score.Around != "crickets") return;
        at += Seconds(_dice.NextSingle());
        for (var tick = 0; tick < 3; tick++) _sound.Blow(at + tick * 0.035f, 0.01f, Cricket, 0.01f, 0.01f);
    }
}
