using System.Globalization;
using Microsoft.AspNetCore.Http;

namespace Pobbles.Servers;

/// <summary>The form fields and route values of a request. A missing one reads as "".</summary>
sealed class Form(HttpRequest a_Request, IFormCollection a_Fields)
{
    public string this[string a_Name] => a_Fields[a_Name].ToString();

    public string Path(string a_Name) => a_Request.RouteValues[a_Name] as string ?? "";

    /// <summary>The scheme, host and port to which the request was sent.</summary>
    public string Host => $"{a_Request.Scheme}://{a_Request.Host}";

    public bool Flag(string a_Name) => this[a_Name] is "1" || this[a_Name].Equals("true", StringComparison.OrdinalIgnoreCase);

    public int Number(string a_Name) =>
        int.TryParse(this[a_Name], NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) ? number : 0;
}
