// Aliases for engine events, by argument type. Handlers can be named in a template or added in code.
global using EngineEvent_Behaviour = Pobbles.Engine.EngineEvent<Pobbles.Engine.Component>;
global using EngineEvent_Era = Pobbles.Engine.EngineEvent<Pobbles.Game.Era>;
global using EngineEvent_Float = Pobbles.Engine.EngineEvent<float>;
global using EngineEvent_Int = Pobbles.Engine.EngineEvent<int>;
global using EngineEvent_SFX = Pobbles.Engine.EngineEvent<Pobbles.Game.ESFX>;
global using EngineEvent_UIGroup = Pobbles.Engine.EngineEvent<Pobbles.Game.UIGroup>;
