namespace Quorrin.ItemMaker;

/// <summary>The kinds of model. Their names and numbers are in players' files.</summary>
public enum ModelType { Head = 0, Body = 1, Pants = 2, Shoes = 3, Set = 4, Glasses = 5, Vehicle = 6, Backpack = 7, Pet = 8 }
