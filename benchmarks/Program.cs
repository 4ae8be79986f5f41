Console.WriteLine("name   ours   peer   ratio");
