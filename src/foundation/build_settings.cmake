# Settings that are fixed when the client is built. Each is a cache variable (cmake -DCIPHER_KEY=...) and reaches
# build_settings.cpp as a macro of the same name, so that a new value recompiles only that file.
#
# The repository holds no keys. If none are given, test keys are made once per checkout in build/keys, for all presets: the
# cipher key, and the pair that script modules are signed with (signature.pem).
set(TEST_KEYS ${CMAKE_SOURCE_DIR}/build/keys)
if(NOT EXISTS ${TEST_KEYS}/signature.txt)
  file(MAKE_DIRECTORY ${TEST_KEYS})
  execute_process(COMMAND flock . sh -ec "
    [ ! -e signature.txt ] || exit 0  # another preset has just made them
    openssl rand -hex 24 > cipher.txt
    openssl genrsa -traditional -out signature.pem 1024
    openssl rsa -in signature.pem -pubout -outform MSBLOB | openssl base64 -A > signature.new
    sync cipher.txt signature.pem signature.new
    mv signature.new signature.txt"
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

# Servers. Each is the local one unless it is set. To start that one: build/play/server FOLDER --port 8081
set(LOCAL "http://127.0.0.1:8081/")
build_setting(QUENBY_VERSION_HOST ${LOCAL} "Version server of the publisher's edition")
build_setting(QUENBY_DOWNLOAD_HOST ${LOCAL} "Data server of the publisher's edition before a version list is there")
build_setting(TESSARY_GATEWAY_HOST ${LOCAL} "Gateway server of the channel aggregator's edition")
build_setting(VIETNAM_VERSION_HOST ${LOCAL} "Version server of the Vietnamese edition")
build_setting(MUSIC_EDIT_RESOURCE_HOST ${LOCAL} "Resource server of the music-edit edition")
build_setting(MUSIC_EDIT_CHARTS "${LOCAL}UserUpload/MusicEdit/" "Folder of makers' charts, with a / at its end")
build_setting(MUSIC_EDIT_UPLOADS "ftp://127.0.0.1:8021/" "FTP server that takes them: build/play/server FOLDER --chart-port 8021")
build_setting(INTERNAL_RESOURCE_HOST ${LOCAL} "In-house resource server")
build_setting(DEVELOPMENT_GATEWAY_HOST ${LOCAL} "Development gateway")
build_setting(DESIGN_TEST_PREFIX "${LOCAL}design/" "Designers' folder on the test server")
build_setting(QUENBY_TEST_PREFIX "${LOCAL}test/" "Folder of the publisher's edition on the test server")
build_setting(TESSARY_TEST_PREFIX "${LOCAL}test/" "Folder of the channel aggregator's edition on the test server")
build_setting(VIETNAM_TEST_PREFIX "${LOCAL}test/" "Folder of the Vietnamese edition on the test server")
build_setting(OFFICE_IPV4_PREFIX "10.0." "How a device's own address begins on the office network")

# Outside services
build_setting(PUBLISHER_GAME_CODE "dance" "The publisher's code for the game")
build_setting(PUBLISHER_APP_ID "" "The game's id at the publisher")
build_setting(PUBLISHER_APP_KEY "" "Its key there: 30 lower-case letters and digits")
build_setting(PUBLISHER_OPEN_LOG_URL "" "The publisher's log service for logins")
build_setting(PUBLISHER_PAY_LOG_URL "" "The publisher's log service for payments")
build_setting(PUBLISHER_LOG_KEY "" "Key of both")
build_setting(PUBLISHER_SDK_URL "" "The publisher's service behind its SDK, with a / at its end")
build_setting(PUBLISHER_GUIDE_URL "" "The publisher's guide for customers; ends in ?token=")
build_setting(COLLECTOR_URL "" "The maker's collector of marks; its path is /log")
build_setting(TEST_COLLECTOR_URL "" "The collector of the makers' own builds")
build_setting(CRASH_TEST_APP_KEY "" "Key of the crash kit's test project: 32 hexadecimal digits")
build_setting(REVIEW_KEY "0000000000000000" "Key of the content review: 16 hexadecimal digits")
build_setting(TESSARY_PACKAGE "com.brova.music.tessary" "Android package of the channel aggregator's edition")
build_setting(ACCOUNT_CHECK_URL "account/check?name=" "Where the account service says whether a name is free; the name follows. A path is below the version server")
build_setting(REGISTRATION_URL "account/register?name=" "Where it takes new players, in the same way")
build_setting(TEST_GAME_SERVER_IP "127.0.0.1" "Game server that scripts are offered for tests")
build_setting(TEST_GAME_SERVER_DOMAIN "localhost" "Its name")
build_setting(GAME_SERVER_IP "127.0.0.1" "Game server that scripts are offered otherwise")
build_setting(GAME_SERVER_DOMAIN "localhost" "Its name")
build_setting(SANDBOX_ORDER_HOST "" "Address of the payment service for test orders, with a / at its end; without it there are none")
build_setting(SANDBOX_GAME_ID "" "The game's id there")
build_setting(SANDBOX_API_KEY "" "Key that test orders are signed with")
