namespace Combat.Addons;

/// <summary>The damage of the safe zone. It passes shields because of its object's layer, not because of this class.</summary>
public class RingDamageOnTouch : TouchDamage;
