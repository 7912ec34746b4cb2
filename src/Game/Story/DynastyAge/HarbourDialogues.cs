namespace Pobbles.Game;

public sealed class Dialogue_DynastyAge_OnDiscoveredTomeOfShipyard : Dialogue;

public sealed class Dialogue_DynastyAge_BuiltShipyard : ShipyardDialogue;
