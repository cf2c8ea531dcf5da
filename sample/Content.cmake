# How the sample content is made and packed.
include(cmake/MadeContent.cmake)
set(sample ${CMAKE_CURRENT_LIST_DIR})

find_program(RSVG_CONVERT rsvg-convert REQUIRED)
set(render COMMAND ${RSVG_CONVERT} <IN> --output <OUT>)
halcyon_make_each(${sample}/pictures .svg .png ${render})
foreach(picture Button ButtonQuiet Panel)  # the update dialog shows before any bundle is there
    halcyon_make(builtin/UI_UpdateTip/Picture/${picture}.png FROM ${sample}/pictures/content/UI/Common/${picture}.svg ${render})
endforeach()

# Sounds and the video are formulas: a graph of ffmpeg's filters each.
find_program(FFMPEG ffmpeg REQUIRED)
set(play COMMAND ${FFMPEG} -nostdin -loglevel error -y -filter_complex_script <IN> -bitexact <OUT>)
halcyon_make_each(${sample}/formulas .sound .mp3 ${play})
halcyon_make_each(${sample}/formulas .video .mp4 ${play})

# The pieces of the home's ground differ only in a colour, which tells their shader what to draw.
set(kind 0)
foreach(earth Grass Path Water)
    foreach(piece RANGE 16)
        math(EXPR code "0x10000 + ${piece} * 256 + ${kind}" OUTPUT_FORMAT HEXADECIMAL)
        string(SUBSTRING ${code} 3 4 code)
        halcyon_make(content/Home/Terrain/${earth}${piece}.prefab FROM ${sample}/home/Block.prefab.in
            COMMAND sed -n -e s/PIECE/${code}/ -e "w <OUT>" <IN>)
    endforeach()
    math(EXPR kind "${kind} + 1")
endforeach()
halcyon_make(content/Home/homeTemplete.bytes FROM ${sample}/home/variants.sh COMMAND sh <IN> <OUT>)

# Fonts stay in their Debian packages; the content knows them by these paths.
set(link COMMAND ${CMAKE_COMMAND} -E create_symlink <IN> <OUT>)
halcyon_make(builtin/Font/Latin.ttf FROM /usr/share/fonts/truetype/noto/NotoSans-Regular.ttf ${link})
halcyon_make(builtin/Font/Han.ttc FROM /usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc ${link})
halcyon_make(builtin/Font/Thai.ttf FROM /usr/share/fonts/truetype/noto/NotoSansThai-Regular.ttf ${link})

# The walker of the skin test scenes has files for each direction and each of its two sets of clothes. Where eyes and hair
# are tells the directions apart.
foreach(look "U 0 130" "LU 40 130" "L -150 400" "LD -80 400" "D 0 400")
    string(REPLACE " " ";" look ${look})
    list(POP_FRONT look direction eyes hair)
    string(TOLOWER ${direction} small)
    foreach(set 01 02)
        set(walker builtin/SkeletonTest/5direction_Separate/${direction}/exp_${small}${set}/chuxinzhe_${small})
        set(fill COMMAND sed -n -e s/SET/${set}/g -e s/EYES/${eyes}/ -e s/HAIR/${hair}/ -e "w <OUT>" <IN>)
        halcyon_make(${walker}_SkeletonData.asset FROM ${sample}/skeleton-test/Walker.asset.in ${fill})
        halcyon_make(${walker}_Atlas.asset FROM ${sample}/skeleton-test/Atlas.asset.in ${fill})
    endforeach()
endforeach()

# Packed beside the client. Nothing happens when nothing has changed.
halcyon_collect_made(made)
file(GLOB plain CONFIGURE_DEPENDS ${sample}/plain/*)  # these ship as they are, beside the bundles
add_custom_target(content ALL
    COMMAND halcyon-pack --strict --output ${CMAKE_BINARY_DIR}/content --builtin ${CMAKE_BINARY_DIR}/halcyon.builtin
            --settings ${sample}/settings.json ${sample} ${HALCYON_MADE}
    COMMAND ${CMAKE_COMMAND} -E copy_if_different ${sample}/settings.json ${CMAKE_BINARY_DIR}
    COMMAND ${CMAKE_COMMAND} -E copy_if_different ${plain} ${CMAKE_BINARY_DIR}/content
    DEPENDS ${made}
    COMMENT "Packing the sample content")
