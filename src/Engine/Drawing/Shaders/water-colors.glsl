// What is the same for a whole water. Follows handed.glsl, which tells why it is handed on.
uniform vec4 shoreArea;                     // corner; one through its size
uniform vec3 shallow;
uniform vec3 mid;
uniform vec3 deep;
uniform vec3 foam;
uniform float sparkle;

#ifdef SOFTWARE
HANDED vec4 handedShoreArea;
HANDED vec3 handedShallow;
HANDED vec3 handedMid;
HANDED vec3 handedDeep;
HANDED vec3 handedFoam;
HANDED float handedSparkle;

#ifdef HANDSON
void handOnColors()
{
    handedShoreArea = shoreArea;
    handedShallow = shallow;
    handedMid = mid;
    handedDeep = deep;
    handedFoam = foam;
    handedSparkle = sparkle;
}
#else
#define shoreArea handedShoreArea
#define shallow handedShallow
#define mid handedMid
#define deep handedDeep
#define foam handedFoam
#define sparkle handedSparkle
#endif
#elif defined(HANDSON)
void handOnColors() { }
#endif
