// Shared by all families. Defines: VERTEX or FRAGMENT for the stage, MESH, SKINNED or STREAM for the vertex source.

layout(std140) uniform View {
    mat4 uViewProjection;
    mat4 uView;
    vec4 uEye;          // w is 1 for orthographic views
    vec4 uTime;         // seconds / 20, x 1, x 2, x 3
    vec4 uFogColor;     // a is 0 without fog
    vec4 uFogRange;     // start, 1 / depth
    vec4 uSunDirection; // towards the sun
    vec4 uSunColor;
    vec4 uAmbient;
    vec4 uSize;         // pixels, 1 / pixels
};

#ifdef VERTEX
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec2 aUv2;
layout(location = 4) in vec4 aColor;
layout(location = 5) in uvec4 aBones;
layout(location = 6) in vec4 aWeights;

uniform samplerBuffer uMatrices;
uniform int uFirstMatrix;

out vec3 vWorld;
out vec3 vNormal;
out vec2 vUv;
out vec2 vUv2;
out vec4 vColor;

void addMatrix(int number, float weight, inout vec4 x, inout vec4 y, inout vec4 z) {
    int first = (uFirstMatrix + number) * 3;
    x += texelFetch(uMatrices, first) * weight;
    y += texelFetch(uMatrices, first + 1) * weight;
    z += texelFetch(uMatrices, first + 2) * weight;
}

// Object space to world space.
void place() {
#ifdef STREAM
    vWorld = aPosition;
    vNormal = vec3(0, 1, 0);
#else
    vec4 x = vec4(0), y = vec4(0), z = vec4(0);
#ifdef SKINNED
    addMatrix(int(aBones.x), aWeights.x, x, y, z);
    if (aWeights.y > 0) addMatrix(int(aBones.y), aWeights.y, x, y, z);
    if (aWeights.z > 0) addMatrix(int(aBones.z), aWeights.z, x, y, z);
    if (aWeights.w > 0) addMatrix(int(aBones.w), aWeights.w, x, y, z);
#else
    addMatrix(gl_InstanceID, 1, x, y, z);
#endif
    vec4 position = vec4(aPosition, 1);
    vWorld = vec3(dot(x, position), dot(y, position), dot(z, position));
    vNormal = vec3(dot(x.xyz, aNormal), dot(y.xyz, aNormal), dot(z.xyz, aNormal));
#endif
    vUv = aUv;
    vUv2 = aUv2;
    vColor = aColor;
}

void project() {
    gl_Position = uViewProjection * vec4(vWorld, 1);
}
#endif

#ifdef FRAGMENT
in vec3 vWorld;
in vec3 vNormal;
in vec2 vUv;
in vec2 vUv2;
in vec4 vColor;
out vec4 oColor;

// The normal, flipped on back faces, so that two-sided meshes are lit on both sides.
vec3 seenNormal() {
#ifdef STREAM
    return vNormal;
#else
    return normalize(gl_FrontFacing ? vNormal : -vNormal);
#endif
}

float brightness(vec3 color) {
    return dot(color, vec3(0.299, 0.587, 0.114));
}

// Packs a depth from 0 to 1 into three bytes. White means the far plane.
vec3 packDepth(float depth) {
    vec3 parts = fract(depth * vec3(1, 255, 65025));
    return parts - vec3(parts.yz, 0) / 255;
}

float unpackDepth(vec3 color) {
    return dot(color, vec3(1, 1.0 / 255, 1.0 / 65025));
}

// Converts a non-linear depth to metres. planes are the near and far plane.
float distanceOf(float depth, vec2 planes) {
    return planes.x * planes.y / max(planes.y - depth * (planes.y - planes.x), 0.0001);
}

// Linear fog: 0 at the start, 1 at the end.
float fogAt(vec3 world) {
    return clamp((distance(world, uEye.xyz) - uFogRange.x) * uFogRange.y, 0, 1) * uFogColor.a * (1 - uEye.w);
}

// Light attenuation: full up to range.x, 0 from range.y, with the exponent range.z between them; range.w is the intensity.
float pointLight(vec3 world, vec3 place, vec4 range) {
    float way = clamp((distance(world, place) - range.x) / max(range.y - range.x, 0.001), 0, 1);
    return pow(1 - way, max(range.z, 0.1)) * range.w;
}
#endif
