#ifdef __MINGW32__

#include <cxxabi.h>

// Without this every thread that ends destroys its objects, down to the library's regular expressions, in memory that is already freed. One
// key of a thread destroys the objects and another frees their memory, in the order in which a program has come to use the two, and the
// memory's would be first. So the other one is taken into use before anything else, and every program links this file (see CMakeLists.txt).
extern "C" void fimDasThreads() {}

__attribute__((constructor(101))) static void usaPrimeiroAChaveDosObjetos() {
    __cxxabiv1::__cxa_thread_atexit([](void*) {}, nullptr, nullptr);
}

#endif
