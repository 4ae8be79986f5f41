Console.WriteLine("Mirad");
