in vec2 spotInTexture;

#ifdef CUTOUT
uniform sampler2D mainTexture;
uniform vec4 tintColor;
uniform float cutoff;
#endif

void main()
{
#ifdef CUTOUT
    if (texture(mainTexture, spotInTexture).a * tintColor.a < cutoff) discard;
#endif
}
