/*
 * Ties the Dynasty Age shipyard's tome and building to shared dialogue behaviour.
 */
namespace Pobbles.Game;

public sealed class Dialogue_DynastyAge_OnDiscoveredTomeOfShipyard() : TomeDialogue("DynastyAge.Tome.Shipyard");

public sealed class Dialogue_DynastyAge_BuiltShipyard : ShipyardDialogue;
