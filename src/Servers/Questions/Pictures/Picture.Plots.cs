/*
 * Draws number lines, line plots, picture graphs and coordinate grids from the words of a picture
 * command. The number lines share one axis: LabelledAxis or PointOnLine prepares a label for each
 * tick, Axis draws them, and AxisX turns a share of the length into an x. LabelledAxis also
 * returns the function from number to x, so callers draw the axis first and put hops and markers
 * on top of it. Grid and Graph have their own scales, as local functions that turn values into
 * picture coordinates.
 */
using SkiaSharp;

namespace Pobbles.Servers;

// Number lines, line plots, picture graphs and coordinate grids.
static partial class Picture
{
    /// <summary>
    /// Marker and Hops measure from this height, so they fit only an axis drawn at it.
    /// </summary>
    const float LINE_Y = CENTRE + 24;

    /// <summary>"line 0 10 1 7": from, to, step, and optionally a number to mark.</summary>
    static void NumberLine(Clay a_Clay, string[] a_Words)
    {
        Func<float, float> position = LabelledAxis(a_Clay, a_Words[0], a_Words[1], a_Words[2]);
        if (a_Words.Length > 3)
            Marker(a_Clay, position(Number(a_Words[3])));
    }

    /// <summary>"hops 0 10 1 3 2 2": from, to, step, the starting number, then the size of each hop.</summary>
    static void Hops(Clay a_Clay, string[] a_Words)
    {
        Func<float, float> position = LabelledAxis(a_Clay, a_Words[0], a_Words[1], a_Words[2]);
        float number = Number(a_Words[3]);
        a_Clay.Ball(position(number), LINE_Y, 10, Clay.RED, 0);
        foreach (string hop in a_Words[4..])
        {
            float from = position(number);
            // Hops add up: from 3, hops of 2 and 2 run from 3 to 5 and from 5 to 7. A negative hop
            // runs to the left.
            number += Number(hop);
            float to = position(number);
            // The control point is 80 above the ends, so the curve itself rises only 40, and the
            // label at 78 above the line clears it.
            a_Clay.Curve($"M{from} {LINE_Y - 16}Q{(from + to) / 2} {LINE_Y - 96} {to} {LINE_Y - 16}", Clay.RED, 5);
            a_Clay.Ball(to, LINE_Y - 16, 7, Clay.RED, 0);
            // A positive hop gets its plus sign here, and the hyphen of a negative one becomes a
            // real minus sign.
            a_Clay.Text(Number(hop) > 0 ? "+" + hop : hop.Replace('-', '−'), (from + to) / 2, LINE_Y - 78, 28);
        }
    }

    /// <summary>"point 0 1 8 3": a line from 0 to 1 in 8 equal steps, with the third marked. Only the ends are labelled.</summary>
    static void PointOnLine(Clay a_Clay, string[] a_Words)
    {
        int steps = Whole(a_Words[2]);
        // There is one label more than there are steps: 8 steps give two ends and 7 empty labels.
        // The count of steps must be at least 1, because Repeat throws on a negative number.
        string[] labels = [a_Words[0], .. Enumerable.Repeat("", steps - 1), a_Words[1]];
        Axis(a_Clay, labels, LINE_Y);
        // The third of 8 steps lies at 3 / 8 = .375 of the axis, whatever numbers its ends show.
        Marker(a_Clay, AxisX(Number(a_Words[3]) / steps));
    }

    /// <summary>Labels as many ticks as fit. Returns the function from a number to its x.</summary>
    static Func<float, float> LabelledAxis(Clay a_Clay, string a_From, string a_To, string a_Step)
    {
        // Decimals keep steps such as 0.1 exact. With binary fractions the count below could come
        // out just under a whole number and lose its last tick.
        decimal from = Numbers.Read(a_From);
        decimal step = Numbers.Read(a_Step);
        // The cast drops a part step, so the axis ends at the last full step at or before the
        // given end.
        int steps = (int)((Numbers.Read(a_To) - from) / step);
        string[] labels = [.. Enumerable.Range(0, steps + 1).Select(a_Tick => Numbers.Write(from + a_Tick * step))];
        float needed = labels.Max(a_Label => Clay.WidthOf(a_Label, 26)) + 4;
        int[] intervals = [1, 2, 5, 10];
        // Takes the smallest interval whose labels fit side by side. With 50 steps and labels a
        // little under a tenth of the axis wide, every fifth tick is labelled. First throws if
        // even every tenth is too close.
        int interval = intervals.First(a_Interval => AxisX((float)a_Interval / steps) - AxisX(0) >= needed);
        Axis(a_Clay, [.. labels.Select((a_Label, a_Tick) => a_Tick % interval == 0 ? a_Label : "")], LINE_Y);
        // Divides by the span really drawn, not by the given end, so that numbers match the ticks
        // after a dropped part step.
        return a_Number => AxisX((a_Number - (float)from) / (float)(steps * step));
    }

    /// <summary>
    /// Share 0 lies 70 from the left edge and share 1 lies 70 from the right.
    /// </summary>
    static float AxisX(float a_Share) => 70 + a_Share * (WIDTH - 140);

    /// <summary>
    /// Spreads the labels evenly from end to end and needs at least two, as it divides by their
    /// count less one. An empty label still gets a tick, but a shorter one.
    /// </summary>
    static void Axis(Clay a_Clay, string[] a_Labels, float a_Y)
    {
        a_Clay.Line(44, a_Y, WIDTH - 44, a_Y, Clay.INK, 5);
        foreach ((int tick, string label) in a_Labels.Index())
        {
            float x = AxisX(tick / (a_Labels.Length - 1f));
            float reach = label == "" ? 8 : 12;
            a_Clay.Line(x, a_Y - reach, x, a_Y + reach);
            a_Clay.Text(label, x, a_Y + 32, 26);
        }
    }

    /// <summary>
    /// A pin with its tip 14 above the line. The arc's ends are 32 apart, twice its radius, so the
    /// head is a half circle.
    /// </summary>
    static void Marker(Clay a_Clay, float a_X) =>
        a_Clay.Solid($"M{a_X} {LINE_Y - 14}L{a_X - 16} {LINE_Y - 44}A16 16 0 1 1 {a_X + 16} {LINE_Y - 44}Z", Clay.RED);

    /// <summary>"dots 1/4=2 1/2=5": a line plot with up to five dots above each value.</summary>
    static void LinePlot(Clay a_Clay, string[] a_Words)
    {
        // The fifth dot has its centre at 140 - 26 - 96 = 18, so with a radius of 10 it just stays
        // inside the picture.
        const float Y = 140;
        (string Name, string Value)[] values = Pairs(a_Words);
        // The names are only labels: values stand at equal distances, whatever their size. The
        // dots below use the same shares, so they stay above their ticks.
        Axis(a_Clay, [.. values.Select(a_Value => a_Value.Name)], Y);
        foreach ((int index, (_, string count)) in values.Index())
        {
            for (int dot = 0; dot < Number(count); dot++)
                a_Clay.Ball(AxisX(index / (values.Length - 1f)), Y - 26 - dot * 24, 10, Clay.RED, 1);
        }
    }

    /// <summary>"pictograph shells=4 stars=6": a picture graph with one row for each kind of thing.</summary>
    static void PictureGraph(Clay a_Clay, string[] a_Words)
    {
        (string Name, string Value)[] rows = Pairs(a_Words);
        foreach ((int row, (string thing, string count)) in rows.Index())
        {
            // Centres the rows: three lie at -58, 0 and 58 from the centre.
            float y = CENTRE + (row - (rows.Length - 1) / 2f) * 58;
            a_Clay.Block(30, y - 26, WIDTH - 60, 52, Clay.WHITE, 12, 0);
            a_Clay.Text(thing, 100, y, 28);
            for (int index = 0; index < Number(count); index++)
                a_Clay.Moved(205 + index * 55, y, .44f, () => Thing(a_Clay, thing));
        }
    }

    /// <summary>"grid 0 A=3;2": a coordinate grid with named points. x runs to 12; with "-3" in place of 0, y from -3 to 3.</summary>
    static void Grid(Clay a_Clay, string[] a_Words)
    {
        const float CELL_WIDTH = 34;
        const float CELL_HEIGHT = 24;
        // The numbers stay clear of a point on the axis.
        const float LABEL_DISTANCE = 21;
        // The x range starts at twice this number and spans 12, the y range spans 6. So -3 gives x
        // from -6 to 6 and y from -3 to 3.
        int lowest = Whole(a_Words[0]);
        float X(float a_X) => MIDDLE + (a_X - 2 * lowest - 6) * CELL_WIDTH;
        // Picture coordinates grow downwards, so the value is subtracted: the lowest y is at 158
        // and the highest at 14.
        float Y(float a_Y) => 158 - (a_Y - lowest) * CELL_HEIGHT;
        for (int x = 2 * lowest; x <= 2 * lowest + 12; x++)
        {
            a_Clay.Line(X(x), Y(lowest), X(x), Y(lowest + 6), x == 0 ? Clay.INK : Clay.GRID, x == 0 ? 3 : 1.5f);
            a_Clay.Text(Numbers.Write(x), X(x), Y(lowest) + LABEL_DISTANCE, 19);
        }
        for (int y = lowest; y <= lowest + 6; y++)
        {
            a_Clay.Line(X(2 * lowest), Y(y), X(2 * lowest + 12), Y(y), y == 0 ? Clay.INK : Clay.GRID, y == 0 ? 3 : 1.5f);
            a_Clay.Text(Numbers.Write(y), X(2 * lowest) - LABEL_DISTANCE - 6, Y(y), 19);
        }
        a_Clay.Text("x", X(2 * lowest + 12) + 22, Y(0), 24);
        a_Clay.Text("y", X(2 * lowest) - 52, Y(lowest + 6), 24);
        foreach ((string name, string value) in Pairs(a_Words[1..]))
        {
            // A point is written "x;y", so "3;2" is 3 across and 2 up.
            SKPoint point = new(X(Number(value.Split(';')[0])), Y(Number(value.Split(';')[1])));
            a_Clay.Ball(point.X, point.Y, 12, "#C9352D", 0);
            a_Clay.Text(name, point.X, point.Y, 19, Clay.WHITE);
        }
    }

    /// <summary>"graph 9:00=10 12:00=15": a line graph of temperatures from 0 to 30 °C, in steps of 5.</summary>
    static void Graph(Clay a_Clay, string[] a_Words)
    {
        const float LEFT = 160;
        const float RIGHT = WIDTH - 90;
        (string Name, string Value)[] values = Pairs(a_Words);
        // 0 degrees lies at 158 and 30 at 17. Values outside that range leave the grid.
        static float Y(float a_Degrees) => 158 - a_Degrees * 4.7f;
        for (int degrees = 0; degrees <= 30; degrees += 5)
        {
            a_Clay.Line(LEFT, Y(degrees), RIGHT, Y(degrees), degrees == 0 ? Clay.INK : Clay.GRID, degrees == 0 ? 4 : 2);
            a_Clay.Text($"{degrees}", LEFT - 24, Y(degrees), 22);
        }
        a_Clay.Text("°C", LEFT - 80, Y(15), 28);
        SKPoint? previous = null;
        foreach ((int index, (string time, string degrees)) in values.Index())
        {
            // Readings are spaced evenly, whatever the time between them, with 40 free at both
            // ends. At least two are needed, as the divisor is their count less one.
            SKPoint point = new(LEFT + 40 + index * (RIGHT - LEFT - 80) / (values.Length - 1), Y(Number(degrees)));
            a_Clay.Line(point.X, Y(0), point.X, Y(30), Clay.GRID, 2);
            // The first reading has nothing before it, so it gets no line.
            if (previous is { } from)
                a_Clay.Line(from.X, from.Y, point.X, point.Y, Clay.RED, 5);
            a_Clay.Ball(point.X, point.Y, 8, Clay.RED, 0);
            a_Clay.Text(time, point.X, Y(0) + 17, 22);
            previous = point;
        }
    }
}
