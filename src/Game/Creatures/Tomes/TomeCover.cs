namespace Pobbles.Game;

/// <summary>A tome's picture: a book in the colour of its era, with its building on the cover.</summary>
public sealed class TomeCover : Component
{
    Image m_Book;
    ModelThumbnail m_Building;
    SceneObject m_Lock;

    public void Show(DBData_Tome a_Tome, Shade a_Shade)
    {
        DBData_Building? building = a_Tome.Building;
        m_Book.Sprite = a_Shade == Shade.Silhouette ? "Tomes/Missing" : "Tomes/Cover";
        m_Book.Colour = building?.m_Era switch
        {
            Era.BronzeAge => "Lagoon",
            Era.DynastyAge => "Red",
            Era.RenaissanceAge => "Green",
            _ => "Blue",
        };
        m_Building.Show(building?.m_Prefab ?? "", 1, building?.m_Era.ToString());
        m_Building.Image.Shade = a_Shade;
        m_Lock.SetActive(a_Shade == Shade.Grey);
    }
}
