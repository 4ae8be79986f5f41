// How far away things are, as a grey.

#ifdef VERTEX
void main() {
    place();
    project();
}
#endif

#ifdef FRAGMENT
void main() {
    oColor = vec4(vec3(gl_FragCoord.z), 1);
}
#endif
