#ifdef FADING
#include "fading.glsl"
in float opacity;
#endif

in vec3 inSun;
in vec4 inShade;

layout(location = 0) out vec4 shade;
layout(location = 1) out vec4 sun;

void main()
{
#ifdef FADING
    fade(opacity);
#endif
    shade = inShade;
#ifdef MASKED
    sun = vec4(inSun, 0.0);
#else
    sun = vec4(inSun, 1.0);                 // shadows do not fall on it
#endif
}
