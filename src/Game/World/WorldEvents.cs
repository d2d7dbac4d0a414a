using System.Numerics;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>An item went from a place in the world into a slot.</summary>
public readonly record struct ItemTaken(Vector3 From, ItemData? Item, InventoryType Inventory, int Slot);

/// <summary>Coins went from a place in the world to the player's gold.</summary>
public readonly record struct CoinsTaken(Vector3 From, ItemData? Item);

/// <summary>What the player had selected in a slot is used up or gone.</summary>
public readonly record struct SelectionSpent;

/// <summary>The player reads what is written on something.</summary>
public readonly record struct TextRead(string Title, string Text);

/// <summary>The player looks at the picture on something.</summary>
public readonly record struct PictureRead(string Title, Sprite Picture);

/// <summary>The player opens the chest with this id.</summary>
public readonly record struct StorageOpened(PlayerCharacter Player, string Uid, int Size);

/// <summary>The player has reached a thing that offers a choice of actions.</summary>
public readonly record struct ActionsOffered(PlayerCharacter Player, Selectable Thing, Vector3 Position);

/// <summary>The master server has answered a request to mint.</summary>
public readonly record struct MintAnswered(string Message, string Button);

/// <summary>The player knows more recipes than before.</summary>
public readonly record struct RecipesLearnt;

/// <summary>The emote wheel is to open at the pointer and wait for a click.</summary>
public readonly record struct EmotesRequested;
