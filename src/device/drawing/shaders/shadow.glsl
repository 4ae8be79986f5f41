// Soft blobs under figures, which darken what they lie on.

uniform sampler2D _MainTex;
uniform vec4 _Color;

#ifdef VERTEX
void main() {
    place();
    project();
    // A hair nearer than the ground it lies on.
    gl_Position.z -= 0.0004 * gl_Position.w;
}
#endif

#ifdef FRAGMENT
void main() {
    vec4 blob = texture(_MainTex, vUv);
    float dark = (1 - brightness(blob.rgb)) * blob.a * _Color.a * vColor.a * (1 - fogAt(vWorld));
    // Shade outdoors is bluish, not black.
    oColor = vec4(mix(vec3(1), vec3(0.36, 0.38, 0.5) * _Color.rgb, dark), 1);
}
#endif
