// Shows a texture as it is: no light and no change of colours.
in vec4 albedo;
in vec2 spotInTexture;
in float opacity;
out vec4 result;

uniform sampler2D mainTexture;
uniform vec4 plainTint;                     // sRGB; alpha

void main()
{
    result = plainTint * vec4(pow(albedo.rgb, vec3(1.0 / 2.2)), opacity);
#ifdef TEXTURED
    result *= texture(mainTexture, spotInTexture);
#endif
}
