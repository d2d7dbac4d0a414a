namespace KorvelEngine.Editor;

/// <summary>On props, vehicles, decals and furniture.</summary>
public class ObjectCollisionControl : MapObjectControl;
