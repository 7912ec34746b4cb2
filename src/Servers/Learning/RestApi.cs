using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Routing;

namespace Pobbles.Servers;

/// <summary>The learning server's newer service: a path an operation. "userName" is always a user's id.</summary>
sealed partial class RestApi(LearningDatabase a_Database, Accounts a_Accounts)
{
    public const string PATH = "/api/v1";

    static readonly object s_Nothing = new();

    public void Map(IEndpointRouteBuilder a_Routes)
    {
        foreach (var (path, operation) in AccountOperations())
            a_Routes.MapPost(PATH + path, a_Context => a_Database.Answer(a_Context, operation));
    }
}
