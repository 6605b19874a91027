#ifdef __MINGW32__

#include <cxxabi.h>

// When a thread ends, one of its keys destroys its objects and another frees the memory in which they lie, in the order in which a program
// has come to use the two. The memory's would be first, and every object destroyed after it, down to the library's regular expressions. So
// the other one is taken into use before anything else, and every program links this file (see CMakeLists.txt).
extern "C" void fimDasThreads() {}

__attribute__((constructor(101))) static void usaPrimeiroAChaveDosObjetos() {
    __cxxabiv1::__cxa_thread_atexit([](void*) {}, nullptr, nullptr);
}

#endif
