// Shows a texture as it is: no light, no change of colours. Flat canvases and whole-target effects are drawn so.
in vec2 spotInTexture;
in float opacity;
out vec4 result;

uniform sampler2D mainTexture;
uniform vec4 plainTint;                     // sRGB; alpha

void main()
{
    result = plainTint;
    result.a *= opacity;
#ifdef TEXTURED
    result *= texture(mainTexture, spotInTexture);
#endif
}
