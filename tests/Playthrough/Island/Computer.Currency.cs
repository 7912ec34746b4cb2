/*
 * Reads and sets the local player's pebble balance directly, so that tests can fix an amount
 * without earning it.
 */
namespace Pobbles.Playthrough;

// The child's currencies.
public abstract partial class Computer
{
    protected const string PEBBLES = Constants.CURRENCY_TYPE_IN_AGE01_STONE_AGE;

    protected static int Pebbles
    {
        get => CurrencyManager.LocalPlayerInstance!.GetCurrency(PEBBLES);
        set => CurrencyManager.LocalPlayerInstance!.SetCurrency(PEBBLES, value);
    }
}
