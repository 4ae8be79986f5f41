// Soft blob shadows under characters.

uniform sampler2D _MainTex;
uniform vec4 _Color;

#ifdef VERTEX
void main() {
    place();
    project();
    // Slightly closer to the camera than the ground, to avoid z-fighting.
    gl_Position.z -= 0.0004 * gl_Position.w;
}
#endif

#ifdef FRAGMENT
void main() {
    vec4 blob = texture(_MainTex, vUv);
    float dark = (1 - brightness(blob.rgb)) * blob.a * _Color.a * vColor.a * (1 - fogAt(vWorld));
    // Outdoor shadows are bluish, not black.
    oColor = vec4(mix(vec3(1), vec3(0.36, 0.38, 0.5) * _Color.rgb, dark), 1);
}
#endif
