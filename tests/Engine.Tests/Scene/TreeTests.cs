/*
 * Checks the tree of scene objects: positions under a new parent, how destroyed objects answer,
 * and the order of events when the program closes. Destroyed objects are still used through their
 * references here, so their members must cope with that.
 */
using System.Numerics;

namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public sealed class TreeTests : EngineTest
{
    static readonly Quaternion s_Quarter = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2);

    [Theory, InlineData(true), InlineData(false)]
    public void ANewParentKeepsThePlaceInTheWorldOrTheOwnOne(bool a_KeepWorld)
    {
        SceneObject parent = new("parent")
        {
            Position = new(10, 0, 0),
            Rotation = s_Quarter,
            Scale = new(2),
        };
        SceneObject thing = new("thing") { Position = new(1, 2, 3) };
        thing.SetParent(parent, a_KeepWorld);
        // Without keepWorld the own position (1, 2, 3) is doubled to (2, 4, 6), turned to (6, 4,
        // -2) and moved by 10, which gives (16, 4, -2). With it, place, scale and direction in the
        // world stay unchanged.
        Assert.Equal(0, Vector3.Distance(a_KeepWorld ? new(1, 2, 3) : new(16, 4, -2), thing.Position), .001f);
        Assert.Equal(a_KeepWorld ? 1 : 2, thing.Scale.X, .001f);
        Assert.Equal(a_KeepWorld ? 1 : 0, thing.Forward.Z, .001f);
        // A parent cannot go below its own child, as the tree would become a ring.
        Assert.Throws<InvalidOperationException>(() => parent.SetParent(thing));
    }

    [Fact]
    public void WhatIsGoneCountsAsNone()
    {
        SceneObject parent = new("parent");
        BoxCollider child = new SceneObject("child", parent).Add<BoxCollider>();
        parent.DestroyNow();
        Assert.False(child.IsAlive() || child.Owner.IsAlive() || ((SceneObject?)null).IsAlive());
        Assert.Null(child.OrNone());
        // Moving a destroyed object has no effect, and starting a routine on it returns one that
        // is not running; neither throws.
        child.Owner.SetParent(new SceneObject("other"));
        Assert.Empty(Scenes.Find("other")!.Children);
        Assert.False(child.StartRoutine(Array.Empty<object>().GetEnumerator()).Running);
    }

    [Fact]
    public void TheProgramEndsWithAMarkThenANoticeThenDestruction()
    {
        SceneObject thing = new("thing") { KeepAcrossScenes = true };
        (bool, bool) seen = (false, false);
        // Read inside the event, because only then is the mark set while the object still lives.
        // After Close even an object that outlasts scenes is gone.
        void Hear() => seen = (Application.IsQuitting, thing.IsAlive());
        Application.Closing += Hear;
        Application.Close();
        Application.Closing -= Hear;
        Assert.Equal((true, true), seen);
        Assert.False(thing.IsAlive());
    }
}
