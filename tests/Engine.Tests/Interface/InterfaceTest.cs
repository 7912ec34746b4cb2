using System.Numerics;

namespace Pobbles.Engine.Tests;

/// <summary>Base class for headless interface tests that use real input.</summary>
public abstract class InterfaceTest : EngineTest
{
    protected SceneObject Screen { get; }

    protected InterfaceTest()
    {
        Screen = new SceneObject("Screen");
        Screen.Add<Canvas>();
    }

    /// <summary>Builds an XML fragment on the screen.</summary>
    protected SceneObject Show(string a_Xml, SceneObject? a_Parent = null)
    {
        Templates.Define("Piece", a_Xml);
        SceneObject made = Templates.Make("Piece", a_Parent ?? Screen);
        FrameLoop.Step();
        return made;
    }

    protected static T Find<T>(string a_Name)
        where T : class => Scenes.Roots.Select(r => r.Find<T>(a_Name)).First(found => found != null)!;

    protected static void Tap(string a_Name) => Tap(Find<Rect>(a_Name).ScreenCentre);

    /// <summary>Taps through real input, so that a covered control is not pressed.</summary>
    protected static void Tap(Vector2 a_Pixel)
    {
        Input.MoveTo(a_Pixel);
        Input.Press();
        FrameLoop.Step();
        Input.Release();
        FrameLoop.Step();
    }

    protected static void Type(string a_Text)
    {
        foreach (char c in a_Text)
            Input.Type(c);
        FrameLoop.Step();
    }

    protected static void Strike(params Key[] a_Keys)
    {
        foreach (Key key in a_Keys)
        {
            Input.KeyDown(key);
            FrameLoop.Step();
            Input.KeyUp(key);
        }
    }
}
