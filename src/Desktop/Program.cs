using Pobbles.Desktop;

// A fault in a scene or template file is a line in the log here; tests and the gallery stop at it.
Templates.Strict = false;
using var window = new Window("Pobbles");
window.Over = new Painter().Draw;
SoundCard.Open();
window.Run();
SoundCard.Close();
