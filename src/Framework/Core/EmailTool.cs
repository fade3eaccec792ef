using System.Net;
using System.Net.Mail;

namespace Framework;

/// <summary>Sends a plain mail. Server, account and password come from the caller; none is built in.</summary>
public static class EmailTool
{
    public sealed record FromAddressItem(MailAddress address, SmtpClient client);

    static readonly MailMessage mailMessage = new();
    static readonly Dictionary<string, FromAddressItem> cacheItems = [];

    public static void SendEmail(string from, string displayName, string[] to, string subject, string body, string host, int port, string password)
    {
        var item = GetAddressItem(from, displayName, host, port, password);
        mailMessage.From = item.address;
        mailMessage.To.Clear();
        foreach (string address in to) mailMessage.To.Add(address);
        (mailMessage.Subject, mailMessage.Body) = (subject, body);
        item.client.Send(mailMessage);
    }

    /// <summary>One client a sender: later hosts and passwords for the same address are not used.</summary>
    public static FromAddressItem GetAddressItem(string from, string displayName, string host, int port, string password)
    {
        if (cacheItems.TryGetValue(from, out var item)) return item;
        var client = new SmtpClient(host, port) { Credentials = new NetworkCredential(from, password), EnableSsl = true };
        return cacheItems[from] = new FromAddressItem(new MailAddress(from, displayName), client);
    }
}
