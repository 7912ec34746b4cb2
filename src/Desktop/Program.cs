using Pobbles.Desktop;

using var window = new Window("Pobbles");
window.Run();
