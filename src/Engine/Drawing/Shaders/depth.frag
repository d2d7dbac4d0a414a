#ifdef FADING
#include "fading.glsl"
in float opacity;
#endif

in vec2 spotInTexture;

#ifdef CUTOUT
uniform sampler2D mainTexture;
uniform vec4 tintColor;
uniform float cutoff;
#endif

void main()
{
#ifdef FADING
    fade(opacity);
#endif
#ifdef CUTOUT
    if (texture(mainTexture, spotInTexture).a * tintColor.a < cutoff) discard;
#endif
}
