/*
 * Checks the bytes that ProtoBufSerializer writes and how it reads them back. Random messages from
 * Peer are compared with Google.Protobuf, and bytes written out by hand pin down single rules such
 * as which empty fields are sent. The remaining tests feed it repeated, unknown, damaged and cut
 * input, where the only exception allowed is ProtocolException. One serialiser is shared by all
 * tests.
 */
using Google.Protobuf;

namespace Pobbles.GameNet.Tests;

public class ProtocolTests
{
    static readonly ProtoBufSerializer s_serializer = new();

    public static TheoryData<string> Messages => new(Peer.Messages.Keys);

    [Theory]
    [MemberData(nameof(Messages), DisableDiscoveryEnumeration = true)]
    public void EachMessageHasTheSameBytesInAnIndependentImplementation(string a_Name)
    {
        // The seed depends only on the name, so a failing round comes back on the next run.
        Random random = new(a_Name.Length);
        for (int round = 0; round < 25; round++)
        {
            (ProtocolMessage ours, IMessage theirs) = Peer.Random(a_Name, random);
            byte[] bytes = s_serializer.Serialize(ours);
            Assert.Equal(theirs.ToByteArray(), bytes);
            Assert.Equal(theirs, theirs.Descriptor.Parser.ParseFrom(bytes));

            int key = s_serializer.GetKeyImpl(ours.GetType());
            ProtocolMessage read = (ProtocolMessage)s_serializer.Deserialize(key, null, new ProtoReader(bytes))!;
            // Our messages are compared through their bytes: whatever reading lost would be
            // missing from the second serialisation.
            Assert.Equal(bytes, s_serializer.Serialize(read));
            // A known field wrongly kept as an unknown one could still be written back and pass
            // the comparison above, so nothing may have landed here.
            Assert.Null(read.extensionObject);
        }
    }

    /// <summary>
    /// Spaces only separate the fields for the reader. An unset string is left out, but whether an
    /// empty one is written depends on the field: timestamp gives 3A00, lastUpdated gives nothing.
    /// The error code is zigzag coded, so -10 becomes 2 * 10 - 1 = 19, or 13 in hex, whereas
    /// version -1 takes the full ten bytes of a varint.
    /// </summary>
    public static TheoryData<ProtocolMessage, string> KnownBytes =>
        new()
        {
            {
                new UserLoginReq { type = "R", timestamp = "" },
                "0A0152 1000 1800 2000 2800 3000 3A00"
            },
            {
                new Error { errorCode = -10 },
                "0813"
            },
            {
                new Error { errorCode = -1, errorMessage = "" },
                "0801 1200"
            },
            {
                new ResponseHeader { status = ResponseHeader.Status.SUCCESS, currentTime = 1_500_000_000_000 },
                "0801 21 0098F73E5D010000"
            },
            {
                new RequestHeader
                {
                    // The tag AA06 is 0x2A + 6 * 128 = 810, which is field 101 with a length. The
                    // length 0A covers the five numbers of the login request, which are written
                    // although they are zero.
                    operation = RequestHeader.Operation.USER_LOGIN,
                    keyRequest = true,
                    payloadUserLoginReq = new UserLoginReq(),
                },
                "1804 2001 AA060A 1000180020002800 3000"
            },
            {
                new RequestHeader
                {
                    // The tag A251 is 0x22 + 0x51 * 128 = 10402, field 1300 with a length. A
                    // message without content is still sent, with length 0.
                    operation = RequestHeader.Operation.REGISTER_DEVICE,
                    payloadDeviceRegisterReq = new DeviceRegisterReq(),
                },
                "1801 A25100"
            },
            {
                new GameUpdateReq { gameId = "a", version = -1 },
                "0A0161 10FFFFFFFFFFFFFFFFFF01"
            },
            {
                new GameSubmitData { gameData = [] },
                "1000 2000 2A00"
            },
            {
                new UserPlatform { metadata = "" },
                "1A00"
            },
            { new NotificationSubscriptionListReq(), "0800" },
            {
                new MessagesReq { lastUpdated = "", mode = MessagesReq.Mode.NEW },
                "1001"
            },
            { new ContentDeleteReq(), "" },
        };

    [Theory]
    [MemberData(nameof(KnownBytes), DisableDiscoveryEnumeration = true)]
    public void FieldsAreWrittenByTheirRules(ProtocolMessage a_Message, string a_Bytes) =>
        Assert.Equal(a_Bytes.Replace(" ", ""), Convert.ToHexString(s_serializer.Serialize(a_Message)));

    [Fact]
    public void FieldsThatComeAgainAreJoinedReplacedOrMergedAndUnknownOnesAreKept()
    {
        // screenName twice, an unknown group, userName, an unknown number, then the profile again with another field.
        byte[] bytes = Convert.FromHexString("0A0A 120161 120162 0A0163 9B03 08 05 9C03 F80301".Replace(" ", ""));
        // The profile's length must cover all that follows its two-byte head: 20 - 2 = 18 bytes.
        bytes[1] = (byte)(bytes.Length - 2);
        byte[] again = [.. bytes, 0x0A, 0x03, 0x1A, 0x01, (byte)'d'];
        UserRegisterEmailResp read = s_serializer.Deserialize<UserRegisterEmailResp>(again);
        // Of two values for one text field the last wins, so screenName is "b". The second profile
        // is merged into the first and only adds the email.
        Assert.Equal(("c", "b", "d"), (read.profile!.userName, read.profile.screenName, read.profile.email));
        Assert.Equal(
            "0A12 0A0163 120162 1A0164 9B0308059C03 F80301".Replace(" ", ""),
            Convert.ToHexString(s_serializer.Serialize(read))
        );

        // A bytes field that comes twice is joined, unlike text.
        CustomExtensionResp joined = s_serializer.Deserialize<CustomExtensionResp>([0x0A, 1, 7, 0x0A, 2, 8, 9]);
        Assert.Equal([7, 8, 9], joined.response!);
    }

    [Fact]
    public void WhatTheProtocolDoesNotKnowIsAnError()
    {
        AssertError(
            "No wire-value is mapped to the enum gamenet.network.proto.RequestHeader.Operation.0 at position 0",
            () => s_serializer.Serialize(new RequestHeader())
        );
        AssertError(
            "No gamenet.network.proto.ResponseHeader.Status enum is mapped to the wire-value 4",
            () => s_serializer.Deserialize<ResponseHeader>([8, 4])
        );
        AssertError(
            "Unexpected sub-type: " + typeof(DerivedRequest).FullName,
            () => s_serializer.Serialize(new GameSubmitReq { games = { new DerivedRequest() } })
        );
        // A derived class gets no key, not even that of its base.
        Assert.Equal(-1, s_serializer.GetKeyImpl(typeof(DerivedRequest)));
    }

    [Fact]
    public void EnumsStandAloneUnderTheirOwnKey()
    {
        int key = s_serializer.GetKeyImpl(typeof(Visibility));
        ProtoWriter writer = new();
        s_serializer.Serialize(key, Visibility.PUBLIC, writer);
        // An enum on its own is written as if it were field 1 of a message: tag 8, then the value
        // 3.
        Assert.Equal([8, 3], writer.Written.ToArray());
        Assert.Equal(0, s_serializer.GetKeyImpl(typeof(RequestHeader)));
        Assert.Equal(2, s_serializer.GetKeyImpl(typeof(Error)));
    }

    /// <summary>
    /// Each entry must fail with a ProtocolException. Unclosed groups must not be followed by
    /// unlimited recursion, since a stack overflow would end the test process instead of being
    /// caught. In the last two entries every piece is well formed, and only their number makes them
    /// an error.
    /// </summary>
    public static TheoryData<string, byte[]> Damaged =>
        new()
        {
            { "a length of two billion", [0x12, 0xFF, 0xFF, 0xFF, 0xFF, 0x07] },
            { "a length longer than the inner message", [0x12, 0x04, 0x12, 0x7F, 1, 2] },
            { "a number without an end", [0x08, .. Enumerable.Repeat((byte)0xFF, 20)] },
            { "text where a number belongs", [0x0A, 0x01, 0x01] },
            { "a field numbered 0", [0x00, 0x00] },
            { "a group that ends without a beginning", [0xFC, 0x07] },
            { "groups without an end", [.. Enumerable.Repeat((byte[])[0xFB, 0x07], 1_000_000).SelectMany(a_Group => a_Group)] },
            {
                "millions of empty messages",
                [.. Enumerable.Repeat((byte[])[0x12, 0x00], 1_000_000).SelectMany(a_Error => a_Error)]
            },
            {
                "a key in millions of pieces",
                [.. Enumerable.Repeat((byte[])[0x1A, 0x01, 0x01], 1_000_000).SelectMany(a_Piece => a_Piece)]
            },
        };

    [Theory]
    [MemberData(nameof(Damaged), DisableDiscoveryEnumeration = true)]
    public void DamagedAnswersAreErrors(string a_Damage, byte[] a_Bytes) =>
        Assert.True(Record.Exception(() => s_serializer.Deserialize<ResponseHeader>(a_Bytes)) is ProtocolException, a_Damage);

    [Fact]
    public void AnswersCutOrChangedAnywhereAreReadOrRefused()
    {
        Random random = new(5);
        ResponseHeader answer = (ResponseHeader)Peer.Random("ResponseHeader", random).Ours;
        // A filled payload gives the cuts and changes nested messages to hit as well.
        answer.payloadUserLoginResp = (UserLoginResp)Peer.Random("UserLoginResp", random).Ours;
        byte[] bytes = s_serializer.Serialize(answer);
        int refused = 0;
        for (int at = 0; at < bytes.Length; at++)
        {
            byte[] changed = [.. bytes];
            // The mask is never 0, so the byte really changes.
            changed[at] ^= (byte)random.Next(1, 256);
            foreach (byte[] damaged in new[] { bytes[..at], changed })
            {
                Exception? error = Record.Exception(() => s_serializer.Deserialize<ResponseHeader>(damaged));
                Assert.True(error is null or ProtocolException, error?.ToString());
                refused += error == null ? 0 : 1;
            }
        }
        // Each position is tried twice, so twice the length is the most that can be refused. The
        // lower bound fails a reader that accepts nearly everything.
        Assert.InRange(refused, bytes.Length / 4, bytes.Length * 2);
    }

    /// <summary>
    /// Adds nothing to its base; only its type matters, being one the serialiser has no mapping
    /// for.
    /// </summary>
    sealed class DerivedRequest : GameSubmitData;

    static void AssertError(string a_Message, Action a_Action) =>
        Assert.Equal(a_Message, Assert.Throws<ProtocolException>(a_Action).Message);
}
