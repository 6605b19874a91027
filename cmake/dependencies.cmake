find_package(Qt6 6.4 REQUIRED COMPONENTS Core Gui Widgets PrintSupport Network SerialPort Test)
# Without the folders that Qt defines for each test, which would keep the tests from sharing a precompiled header.
set_property(TARGET Qt6::Test PROPERTY INTERFACE_COMPILE_DEFINITIONS QT_TESTLIB_LIB)
find_package(OpenSSL 3 REQUIRED)
find_package(ICU REQUIRED COMPONENTS uc i18n)
find_package(LibXml2 REQUIRED)
find_package(CURL REQUIRED)
find_package(ZLIB REQUIRED)

find_package(PkgConfig REQUIRED)
pkg_check_modules(gmp REQUIRED IMPORTED_TARGET gmp)
pkg_check_modules(xmlsec REQUIRED IMPORTED_TARGET xmlsec1-openssl)
pkg_check_modules(zip REQUIRED IMPORTED_TARGET libzip)

find_library(FBCLIENT fbclient REQUIRED)
find_library(ZINT zint REQUIRED)
find_library(XLSXWRITER xlsxwriter REQUIRED)

# The tax authority's schemas are not ours to ship; what needs them is skipped where they are not at hand.
set(BV_SCHEMAS ${PROJECT_SOURCE_DIR}/../shared/schemas CACHE PATH "Folder with the tax authority's XML schemas")
