// How far away things are.

#ifdef VERTEX
void main() {
    place();
    project();
}
#endif

#ifdef FRAGMENT
void main() {
    oColor = vec4(packDepth(gl_FragCoord.z), 1);
}
#endif
