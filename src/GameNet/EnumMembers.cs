namespace Pobbles.GameNet;

/// <summary>The valid values of one protocol enum. Writing or reading any other value throws.</summary>
internal sealed class EnumMembers(string a_Name, params int[] a_Numbers)
{
    public int ToWire(int a_Value, int a_Position) =>
        Array.IndexOf(a_Numbers, a_Value) >= 0
            ? a_Value
            : throw new ProtocolException($"No wire-value is mapped to the enum {a_Name}.{a_Value} at position {a_Position}");

    public int FromWire(int a_Value) =>
        Array.IndexOf(a_Numbers, a_Value) >= 0
            ? a_Value
            : throw new ProtocolException($"No {a_Name} enum is mapped to the wire-value {a_Value}");
}
