find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(Java 17 REQUIRED COMPONENTS Development)
find_package(JNI REQUIRED COMPONENTS JVM)
find_package(OpenSSL REQUIRED)
# ./play does not install these two: then there are no tests and no benchmarks.
find_package(GTest QUIET)
find_package(benchmark QUIET)

# To test another version of a library: cmake --fresh --preset debug -DCMAKE_PREFIX_PATH=FOLDER && ./test
# Security fixes matter most for what reads untrusted data: curl and SDL2_image read ads (only PNG and JPEG), and
# SQLCipher reads saves that players send to the support.
function(package name)
    pkg_check_modules(${name} REQUIRED IMPORTED_TARGET ${ARGN})
endfunction()
package(SDL sdl2 SDL2_image SDL2_ttf)
package(GLES glesv2)
package(BULLET bullet)
package(CURL libcurl)
package(ZIP libzip)
package(ZLIB zlib)
package(PUGIXML pugixml)
package(FFMPEG libavformat libavcodec libavutil libswscale libswresample)
package(SQLCIPHER sqlcipher)

# Fonts are in other folders on other systems. To use another one: cmake --preset debug -DSIGN_FONT=FILE
file(GLOB_RECURSE shared LIST_DIRECTORIES true /usr/share/fonts/* /usr/share/sounds/* /usr/share/soundfonts/*)
find_file(JAPANESE_FONT MTLmr3m.ttf PATHS ${shared} REQUIRED)
find_file(LATIN_FONT DejaVuSans.ttf PATHS ${shared} REQUIRED)
find_file(SIGN_FONT NAMES Symbola_hint.ttf Symbola.ttf PATHS ${shared} REQUIRED)
find_file(SOUND_FONT MuseScore_General_Lite.sf3 PATHS ${shared} REQUIRED)
