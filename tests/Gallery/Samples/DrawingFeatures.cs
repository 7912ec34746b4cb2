/*
 * Sets up a small scene with drawing effects and takes a picture before and after a model moves.
 * The order matters: the first picture records the hut in its old place, and the second shows
 * whether that place was redrawn. Between them the star is carried along frame by frame to build
 * its trail.
 */
using System.Numerics;

namespace Pobbles.Gallery;

/// <summary>A translucent model, a ring and a trail, and the still picture being repaired after a model has left it.</summary>
sealed class DrawingFeatures : Exhibit
{
    public override void Open(string a_Name)
    {
        Camera camera = new SceneObject("Camera") { Position = new(0, 24, -48) }.Add<Camera>();
        camera.LookAt(new(0, 2, -10));
        Ground ground = WorldExhibits.OpenGround("StoneAge");
        Show("Hut", ground.On(-1, -9));
        Model leaving = Show("Hut", ground.On(1, -12));
        Show("Hut", ground.On(-5, -13)).Opacity = .5f;

        WorldRing ring = Show("Zippy", ground.On(7, -12)).Owner.Add<WorldRing>();
        ring.Radius = 3;
        ring.Fill = Colour.White.WithAlpha(.2f);

        WorldTrail trail = Show("Star", Vector3.Zero).Owner.Add<WorldTrail>();
        trail.Seconds = 1;
        Viewer.Current.TakePicture("before");

        leaving.Owner.Position = ground.On(-10, -8);
        // From 0 to just under pi in steps of .06 makes 53 frames, which trace a half circle of
        // radius 4 above the ring's centre.
        for (float angle = 0; angle < MathF.PI; angle += .06f)
        {
            trail.Owner.Position = ground.On(7, -12) + new Vector3(MathF.Cos(angle), MathF.Sin(angle), 0) * 4;
            FrameLoop.Step();
        }
        Viewer.Current.TakePicture("after");
    }

    static Model Show(string a_Name, Vector3 a_Place)
    {
        Model model = new SceneObject(a_Name) { Position = a_Place }.Add<Model>();
        model.Name = a_Name;
        return model;
    }
}
