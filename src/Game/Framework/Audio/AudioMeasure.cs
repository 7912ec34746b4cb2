namespace Pobbles.Game;

public static class AudioMeasure
{
    /// <summary>The mean absolute sample value times 1024. Despite the name, it is linear.</summary>
    public static float GetDBValue(float[] a_Samples) => a_Samples.Sum(Math.Abs) / a_Samples.Length * 1024;
}
