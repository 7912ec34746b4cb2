namespace Pobbles.GameNet;

/// <summary>The members of one enum of the protocol: a number that is none of them is neither written nor read.</summary>
internal sealed class EnumMembers(string a_name, params int[] a_numbers)
{
    public int ToWire(int a_value, int a_position) => Array.IndexOf(a_numbers, a_value) >= 0 ? a_value
        : throw new ProtocolException($"No wire-value is mapped to the enum {a_name}.{a_value} at position {a_position}");

    public int FromWire(int a_value) => Array.IndexOf(a_numbers, a_value) >= 0 ? a_value
        : throw new ProtocolException($"No {a_name} enum is mapped to the wire-value {a_value}");
}
