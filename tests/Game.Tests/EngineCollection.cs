namespace Pobbles.Game.Tests;

/// <summary>Keeps this project's other tests from running beside those of the engine, which is process-wide.</summary>
[CollectionDefinition("Engine", DisableParallelization = true)]
public sealed class EngineCollection;
