/*
 * Gives the kinds of building their fixed numbers and names the menus that offer them. The first
 * member of a block sets its number and the rest count up from there, so a member inserted in the
 * middle shifts those after it up to the next explicit number. New members therefore belong at the
 * end of a block, where the existing numbers stay as they are.
 */
namespace Pobbles.Game;

/// <summary>The menu in which a building is offered.</summary>
public enum BuildingCategory
{
    /// <summary>
    /// None is 0 and thus the default value; the others run from Standard, 1, to Defence, 4.
    /// </summary>
    None, Standard, Decoration, Special, Defence,
}

/// <summary>What a building is. Each era has a thousand of its own: buildings from 0, wonders from 400, decorations from 500, towers from 600.</summary>
public enum BuildingType
{
    /// <summary>
    /// Lies below the blocks of all eras, so a default value is not mistaken for a building.
    /// </summary>
    None = 0,

    /// <summary>
    /// Counts on over the line break: StoneAge_AppleHut is 1005, StoneAge_GrassHut 1006 and
    /// StoneAge_YetiCave 1009.
    /// </summary>
    StoneAge_StrawHut = 1000, StoneAge_Granary, StoneAge_StoneHut, StoneAge_Workshop, StoneAge_VillageEldersHut, StoneAge_AppleHut,
    StoneAge_GrassHut, StoneAge_TempleShrine, StoneAge_School, StoneAge_YetiCave,
    /// <summary>
    /// The block from 400 does not hold wonders alone: StoneAge_DinoCookhouse is 1401 and
    /// StoneAge_HappinessMachine 1403. A number in this range does not prove that a building is a
    /// wonder.
    /// </summary>
    StoneAge_Wonder_Stonehenge = 1400, StoneAge_DinoCookhouse, StoneAge_Outhouse, StoneAge_HappinessMachine,
    StoneAge_Decoration_FishingPond = 1500, StoneAge_Decoration_StoneWell, StoneAge_Decoration_PrehistoricFlowerA,
    StoneAge_Decoration_PrehistoricFlowerB, StoneAge_Decoration_PrehistoricTreeA, StoneAge_Decoration_PrehistoricTreeB,
    StoneAge_Decoration_Bonfire, StoneAge_Decoration_RockFountain, StoneAge_Decoration_SlabWithCarvingsA,
    StoneAge_Decoration_SlabWithCarvingsB, StoneAge_Decoration_CropsA, StoneAge_Decoration_CropsB, StoneAge_Decoration_YetiFootprint,
    /// <summary>
    /// The Stone Age is the one era here with towers in its own thousand, from 1600 to 1609.
    /// </summary>
    StoneAge_Defence_TowerBlossom = 1600, StoneAge_Defence_TowerBraver, StoneAge_Defence_TowerDreamy, StoneAge_Defence_TowerGlamy,
    StoneAge_Defence_TowerJolly, StoneAge_Defence_TowerBreezy, StoneAge_Defence_TowerZippy, StoneAge_Defence_TowerSpecky,
    StoneAge_Defence_TowerSmarty, StoneAge_Defence_TowerTreeny,

    BronzeAge_EgyptianHutA = 2000, BronzeAge_EgyptianHutB, BronzeAge_Apothecary, BronzeAge_Library, BronzeAge_Shrine, BronzeAge_Statue,
    BronzeAge_Palace, BronzeAge_Courthouse, BronzeAge_Shipyard,
    /// <summary>
    /// As in the Stone Age, ordinary buildings follow the wonder: BronzeAge_HappinessMachine is
    /// 2402.
    /// </summary>
    BronzeAge_Wonder_GreatPyramid = 2400, BronzeAge_BlossomBathhouse, BronzeAge_HappinessMachine,
    BronzeAge_Decoration_EgyptianWell = 2500, BronzeAge_Decoration_AnubisShrine, BronzeAge_Decoration_PalmTreeA,
    BronzeAge_Decoration_PalmTreeB, BronzeAge_Decoration_EgyptianCropsA, BronzeAge_Decoration_EgyptianCropsB,
    BronzeAge_Decoration_FlowerPot, BronzeAge_Decoration_Camel, BronzeAge_Decoration_EgyptianTent, BronzeAge_Decoration_EgyptianBrazier,
    BronzeAge_Decoration_EgyptianPillarA, BronzeAge_Decoration_EgyptianPillarB, BronzeAge_Decoration_EgyptianMonumentalArch,

    RenaissanceAge_RenaissanceHouseA = 3000, RenaissanceAge_RenaissanceHouseB, RenaissanceAge_Villa, RenaissanceAge_Blacksmith,
    RenaissanceAge_Church, RenaissanceAge_InventorsWorkshop, RenaissanceAge_Library, RenaissanceAge_Museum, RenaissanceAge_Shipyard,
    /// <summary>
    /// Here the machine continues the ordinary buildings, as 3009, and not the wonder's block. Its
    /// place within the thousand thus differs between eras and cannot be calculated from the era.
    /// </summary>
    RenaissanceAge_HappinessMachine,
    RenaissanceAge_Wonder_Conservatory = 3400,
    RenaissanceAge_Decoration_Arch = 3500, RenaissanceAge_Decoration_Column, RenaissanceAge_Decoration_DavidStatue,
    RenaissanceAge_Decoration_FlagPole, RenaissanceAge_Decoration_Fountain, RenaissanceAge_Decoration_FruitStand,
    RenaissanceAge_Decoration_MarketStallA, RenaissanceAge_Decoration_MarketStallB, RenaissanceAge_Decoration_Painting,
    RenaissanceAge_Decoration_TreeA, RenaissanceAge_Decoration_TreeB, RenaissanceAge_Decoration_Wall,

    DynastyAge_DynastyHutA = 4000, DynastyAge_DynastyHutB, DynastyAge_Palace, DynastyAge_Pavillion, DynastyAge_PawnShop,
    DynastyAge_Shipyard, DynastyAge_TeaHouse, DynastyAge_Watchtower, DynastyAge_Barracks_Sky, DynastyAge_Barracks_East,
    /// <summary>
    /// With thirteen buildings before it, DynastyAge_HappinessMachine becomes 4013.
    /// </summary>
    DynastyAge_Barracks_South, DynastyAge_Barracks_West, DynastyAge_Barracks_North, DynastyAge_HappinessMachine,
    DynastyAge_Wonder_GreatWall = 4400,
    DynastyAge_Decoration_Bamboo = 4500, DynastyAge_Decoration_LargeTree, DynastyAge_Decoration_WarBanner, DynastyAge_Decoration_JadeStatue,
    DynastyAge_Decoration_RiceCrops, DynastyAge_Decoration_GeneralStatue, DynastyAge_Decoration_Wagon, DynastyAge_Decoration_WarDrum,
    DynastyAge_Decoration_WeaponRack, DynastyAge_Decoration_DynastyWell, DynastyAge_Decoration_WineBarrel,

    /// <summary>
    /// These towers carry no era in their names and stand outside the eras' thousands. They keep
    /// the order of the Stone Age towers, so a pair differs by 7400: Zippy is 1606 there and 9006
    /// here. Keep both lists in the same order if that match is to last.
    /// </summary>
    Defence_TowerBlossom = 9000, Defence_TowerBraver, Defence_TowerDreamy, Defence_TowerGlamy, Defence_TowerJolly, Defence_TowerBreezy,
    Defence_TowerZippy, Defence_TowerSpecky, Defence_TowerSmarty, Defence_TowerTreeny,
}
