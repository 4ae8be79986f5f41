/*
 * Shows three lines of text that are hidden until they get a number. A line shows either a fixed
 * number or a countdown that SecondUpdate refreshes from the server time until it ends and hides
 * the line.
 */
namespace Mirad;

/// <summary>Countdowns until an activity opens, its boss appears and the player is revived.</summary>
public sealed class ActiveOpenTime : ActivityPanel
{
    private Line _open = null!, _boss = null!, _revive = null!;

    protected override void InitBattleUI()
    {
        (_open, _boss, _revive) = (new(Transform.At("OpenTime")), new(Transform.At("CreateBossTime")), new(Transform.At("ReviveTime")));
        LetFingersThrough();
    }

    /// <summary>Starts a countdown to this server time in seconds.</summary>
    public void SetOpenTime(int openTime) => _open.CountTo(openTime);

    /// <summary>Shows a fixed number.</summary>
    public void SetActiveTime(int time) => _open.Write(time);

    public void CloseOpenTime() => _open.Close();

    /// <inheritdoc cref="SetOpenTime"/>
    public void SetCreateTime(int createTime) => _boss.CountTo(createTime);

    /// <inheritdoc cref="SetActiveTime"/>
    public void SetBossTime(int time) => _boss.Write(time);

    public void CloseCreateTime() => _boss.Close();

    /// <inheritdoc cref="SetActiveTime"/>
    public void SetReviveTime(int time) => _revive.Write(time);

    public void CloseReviveTime() => _revive.Close();

    /// <summary>
    /// The revive line is left out because it only gets fixed numbers, so it has no countdown to
    /// refresh.
    /// </summary>
    public override void SecondUpdate()
    {
        _open.Update();
        _boss.Update();
    }

    private sealed class Line
    {
        private readonly Transform _line;
        private readonly Text _number;
        /// <summary>
        /// The server time at which the countdown ends, or 0 if none runs, in which case Update
        /// leaves the line alone.
        /// </summary>
        private int _end;

        public Line(Transform line)
        {
            (_line, _number) = (line, line.At<Text>("Text"));
            Close();
        }

        public void CountTo(int end)
        {
            // An end that has been reached already is ignored and the line stays as it was. With
            // an end of 1000 at server time 990 the line starts at 10; at 1000 Update hides it, so
            // it doesn't count down to 0.
            if (end <= GetServerTime()) return;
            _end = end;
            Write(end - GetServerTime());
        }

        public void Write(int number)
        {
            _number.Value = $"{number}";
            _line.Show(true);
        }

        public void Update()
        {
            if (_end == 0) return;
            if (_end > GetServerTime()) _number.Value = $"{_end - GetServerTime()}";
            else
            {
                _end = 0;
                Close();
            }
        }

        public void Close() => _line.Show(false);
    }
}
