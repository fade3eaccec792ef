using System.Net;
using System.Net.Mail;

namespace Framework;

/// <summary>Sends a plain mail. Server, account and password come from the caller; none is built in.</summary>
public static class EmailTool
{
    public sealed record FromAddressItem(MailAddress address, SmtpClient client);

    static readonly MailMessage _mailMessage = new();
    static readonly Dictionary<string, FromAddressItem> _cacheItems = [];

    public static void SendEmail(string from, string displayName, string[] to, string subject, string body, string host, int port, string password)
    {
        var item = GetAddressItem(from, displayName, host, port, password);
        _mailMessage.From = item.address;
        _mailMessage.To.Clear();
        foreach (string address in to) _mailMessage.To.Add(address);
        (_mailMessage.Subject, _mailMessage.Body) = (subject, body);
        item.client.Send(_mailMessage);
    }

    /// <summary>One client a sender: later hosts and passwords for the same address are not used.</summary>
    public static FromAddressItem GetAddressItem(string from, string displayName, string host, int port, string password)
    {
        if (_cacheItems.TryGetValue(from, out var item)) return item;
        var client = new SmtpClient(host, port) { Credentials = new NetworkCredential(from, password), EnableSsl = true };
        return _cacheItems[from] = new FromAddressItem(new MailAddress(from, displayName), client);
    }
}
