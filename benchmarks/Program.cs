Console.WriteLine("Pobbles");
