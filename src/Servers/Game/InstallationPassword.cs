using System.Security.Cryptography;
using System.Text;

namespace Pobbles.Servers;

/// <summary>The password that all game server accounts of one installation share. The game needs it to be 8 characters long.</summary>
static class InstallationPassword
{
    /// <summary>The password that every installation used before each had its own.</summary>
    const string FORMER = "Pobble8!";
    const string CHARACTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";

    sealed record Credentials(string Id, byte[] PasswordSalt, byte[] PasswordHash);

    /// <summary>The first call creates the password and moves the accounts that have the former one to it.</summary>
    public static string LoadOrCreate(GameDatabase a_Database) =>
        a_Database.Run(() =>
        {
            if (a_Database.One<byte[]>("select Value from Keys where Name = 'Password'") is { } stored)
                return Encoding.ASCII.GetString(stored);
            string password = RandomNumberGenerator.GetString(CHARACTERS, 8);
            a_Database.Execute("insert into Keys values ('Password', @Value)", new { Value = Encoding.ASCII.GetBytes(password) });
            foreach (Credentials user in a_Database.Query<Credentials>("select Id, PasswordSalt, PasswordHash from Users"))
            {
                if (!Accounts.Hash(FORMER, user.PasswordSalt).SequenceEqual(user.PasswordHash))
                    continue;
                a_Database.Execute(
                    "update Users set PasswordHash = @Hash where Id = @Id",
                    new { user.Id, Hash = Accounts.Hash(password, user.PasswordSalt) }
                );
            }
            return password;
        });
}
