/*
 * Follows a module manager from registration to destruction through a list of notices that its
 * modules write. Modules registered before Initialise wait for it, later ones open at once, and
 * destroying the manager closes them in the order of registration. A second test covers the map of
 * maps.
 */
namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class ModularManagerTests : EngineTest
{
    sealed class Shop : ModularManagerBase<Shop, Shelf>
    {
        /// <summary>
        /// This shelf writes to a list of its own, so its opening and closing stay out of the
        /// notices that the test compares.
        /// </summary>
        protected override Shelf? GetModuleForPlatform(SupportedModulePlatforms a_Platform) => new(["automatic"]);
    }

    class Shelf(List<string> a_Notices) : IModularModuleBase
    {
        public void Initialise(IModularManagerInitialisable a_Manager) => a_Notices.Add("open " + GetType().Name);

        public void Shutdown() => a_Notices.Add("close " + GetType().Name);
    }

    sealed class TopShelf(List<string> a_Notices) : Shelf(a_Notices);

    [Fact]
    public void ModulesBeginTogetherAndEndWithTheirManager()
    {
        List<string> notices = [];
        Shop shop = Shop.Instance!;
        shop.RegisterNewModule(new Shelf(notices));
        shop.FireOnInitialisedOrNow(() => notices.Add("ready"));
        Assert.Empty(notices);
        shop.Initialise();
        // The second call must change nothing; otherwise "open Shelf" or "ready" would appear
        // twice.
        shop.Initialise();
        shop.RegisterNewModule(new TopShelf(notices));
        shop.FireOnInitialisedOrNow(() => notices.Add("at once"));
        shop.AutomaticallyRegisterModules();
        Assert.IsType<TopShelf>(shop.GetModuleOfType<TopShelf>());
        shop.Owner.DestroyNow();
        Assert.Equal(["open Shelf", "ready", "open TopShelf", "at once", "close Shelf", "close TopShelf"], notices);
    }

    /// <summary>
    /// Reading map["a"] creates the inner map that the assignment then fills, whereas ContainsKey
    /// only looks and creates nothing.
    /// </summary>
    [Fact]
    public void AMapOfMapsMakesWhatIsReadAndNotWhatIsAskedFor()
    {
        MultiKeyDictionary<string, int, string> map = new();
        Assert.False(map.ContainsKey("a", 1) || map.ContainsKey("a"));
        map["a"][1] = "one";
        Assert.True(map.ContainsKey("a", 1) && !map.ContainsKey("a", 2));
    }
}
