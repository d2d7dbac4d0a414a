// Numbers that hold for a whole picture; FrameUniforms.cs fills them.
layout(std140) uniform Frame
{
    mat4 worldToClip;
    mat4 clipToWorld;
    mat4 eyeToWorld;
    mat4 worldToShadow;
    vec4 eyeAndTime;        // place of the eye; seconds
    vec4 lens;              // scale of x and y; the two terms that turn stored depth into metres
    vec4 lensMore;          // how far it is shifted; how much depth counts for size, and how much does not
    vec4 pixel;             // size of a pixel
    vec4 shadowScale;       // size of a shadow texel; push along the normal in metres; texture widths a metre; depth in metres
    vec4 penumbra;          // growth a metre of gap; least; most; search radius, all in metres
    vec4 sunDirection;      // towards the sun
    vec4 sunLight;
    vec4 skyLight;          // how wet the rain has made everything
    vec4 sideLight;
    vec4 groundLight;
    vec4 zenith;
    vec4 middle;
    vec4 horizon;
    vec4 glow;
    vec4 disc;              // light of the sun's or moon's disc; strength of the stars
    vec4 discDirection;
    vec4 fog;               // start, density, most; height of the water that mirrors
    vec4 rim;
    vec4 emission;          // light of windows and lamps; exposure
    vec4 lampPlace[16];     // place; 1 / the square of its reach
    vec4 lampLight[16];     // black where there is none; the first one's last number tells how many there are
};
