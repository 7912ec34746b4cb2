namespace Pobbles.Game;

/// <summary>How a login on the learning server went: a user and no error, or an error and no user.</summary>
public delegate void LoginResult(ScolaUser? a_ScolaUser, bool a_RememberUser, bool a_IsAutoLogin, string? a_ErrorMessage);
