namespace Pobbles.Game;

/// <summary>The result of a learning-server login: either a user or an error message.</summary>
public delegate void LoginResult(ScolaUser? a_ScolaUser, bool a_RememberUser, bool a_IsAutoLogin, string? a_ErrorMessage);
