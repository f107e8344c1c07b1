# What is set when the client is built. Each setting is a cache variable (cmake -DCIPHER_KEY=...) and reaches
# build_settings.cpp as a macro of the same name, so that a new value compiles one file.
#
# The repository holds no keys. Where none are given, test keys are made once per checkout in build/keys, for all
# presets: the cipher key, and the pair that script modules are signed with (signature.pem).
set(TEST_KEYS ${CMAKE_SOURCE_DIR}/build/keys)
if(NOT EXISTS ${TEST_KEYS}/signature.txt)
  file(MAKE_DIRECTORY ${TEST_KEYS})
  execute_process(COMMAND sh -ec "
    openssl rand -hex 24 > cipher.txt
    openssl genrsa -traditional -out signature.pem 1024
    openssl rsa -in signature.pem -pubout -outform MSBLOB | openssl base64 -A > signature.txt"
    WORKING_DIRECTORY ${TEST_KEYS} ERROR_QUIET COMMAND_ERROR_IS_FATAL ANY)
endif()
file(STRINGS ${TEST_KEYS}/cipher.txt TEST_CIPHER_KEY)
file(STRINGS ${TEST_KEYS}/signature.txt TEST_PUBLIC_KEY)

function(build_setting name otherwise description)
  set(${name} "" CACHE STRING "${description}")
  if(${name} STREQUAL "")
    set(value "${otherwise}")
  else()
    set(value "${${name}}")
  endif()
  set_property(SOURCE src/foundation/build_settings.cpp APPEND PROPERTY COMPILE_DEFINITIONS "${name}=\"${value}\"")
endfunction()

build_setting(CIPHER_KEY "${TEST_CIPHER_KEY}" "Key of code packs and data chunks: 48 hexadecimal digits")
build_setting(SIGNATURE_PUBLIC_KEY "${TEST_PUBLIC_KEY}" "Key that script modules are checked with: a public key blob in Base64, 200 characters")
