/*
 * Names the numeric codes that operations put into a Refusal next to its message, for instance
 * when an item is missing or belongs to another player.
 */
namespace Pobbles.Servers;

/// <summary>The error codes that the game handles specially.</summary>
static class GameErrors
{
    public const int USER_NOT_FOUND = 5;
    public const int ACCOUNT_EXISTS = 10;
    public const int NOT_OWNER = 30;
    public const int NO_MATCH = 35;
    public const int CONTENT_DOES_NOT_EXIST = 70;
    public const int NO_ACTIVE_SESSION = -10;
    public const int LOGGED_IN_ELSEWHERE = -11;
    public const int UNKNOWN = -15;
    public const int CANNOT_SAVE = -16;
}
