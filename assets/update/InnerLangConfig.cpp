/*
 * Keeps a table of texts in seven languages inside the program and turns it into one LanguageList
 * per language. Init goes over the table once for each language type, picks that language's
 * column, or the one before it where the text is empty, and adds the finished list to the shared
 * one that langList returns. So Init has to run before anyone reads langList, which is empty until
 * then; a further call changes nothing. The descriptions at the end make the classes known by name
 * to the engine's type system.
 */
#include "assets/update/InnerLangConfig.h"

#include <utility>

#include "engine/object/ClassBuilder.h"

namespace halcyon {
namespace {

/// Chinese in both scripts, English, Korean, Thai, Indonesian, Vietnamese: the language types 1 to 7. An
/// empty text is that of the language before it. What has no English text exists in simplified Chinese only.
const struct {
    // Rows keep their order in each list, and the three rows without English stand last, so a
    // position means the same key in each language that has it. A row without English further up
    // would shift the positions after it for the types 2 to 7, and the test that reads texts by
    // position would meet other ones.
    const char* key;
    // Column 0 belongs to type 1, so the text of a type stands at type - 1. Columns left out of a
    // row, as in GameLoading, are empty views. A placeholder such as {0} has to occur in each
    // translation of its row: LoginTips006 gets 4.0 there for an update of 4 MB. Some texts end in
    // a colon or a line break because a detail can follow, as in "游戏资源信息有误：404 Not Found". The
    // update tests quote several of the simplified texts literally and have to change with them.
    std::string_view texts[7];
} kTexts[] = {
    // clang-format off
    {"ConfirmTips003", {"重试", "重試", "Retry", "재시도", "ลองใหม่", "Coba lagi", "Thử lại"}},
    {"LoginTips042",
     {"游戏资源信息有误\n请检查网络后重试",
      "遊戲數據資訊有誤\n請檢查網路後重試",
      "The game data information is incorrect\nPlease check your connection and try again.",
      "게임 리소스 정보 오류\n네트워크 점검 후 다시 시도하세요.",
      "ข้อมูลเกมผิดพลาด\nโปรดตรวจสอบสัญญาณเน็ต และลองใหม่อีกครั้ง",
      "Terdapat kesalahan pada data permainan\n Harap periksa jaringan internet Anda dan coba lagi",
      "Thông tin tài nguyên game xảy ra lỗi,\n mời kiểm tra mạng internet và thử lại"}},
    {"LoginTips007",
     {"下载更新文件：[ {0} M / {1} M ]       下载速度：{2} KB/s",
      "下載更新檔：[ {0} M / {1} M ]       下載速度：{2} KB/s",
      "Download update: [{0}M/{1}M] Download speed: {2} KB/s",
      "업데이트 파일 다운로드: [ {0} M / {1} M ]       다운로드 속도: {2} KB/s",
      "ดาวน์โหลดข้อมูล:[ {0} M / {1} M ]       ความเร็วดาวน์โหลด:{2} KB/s",
      "Unduh versi terbaru：[ {0} M / {1} M ] Kecepatan unduh：{2} KB/s",
      "Tải xuống file cập nhật: [ {0} M / {1} M ]       Tốc độ tải: {2} KB/s"}},
    {"LoginTips011",
     {"正在加载游戏…",
      "正在載入遊戲…",
      "Loading game...",
      "게임 로딩 중...",
      "กำลังเข้าสู่เกม…",
      "Sedang memuat…",
      "Đang tải game …"}},
    {"LoginTips047",
     {"需要释放更多的内部存储空间才可以运行",
      "需要釋放更多的內部存儲空間才可以運行",
      "You need to free up more storage space to run the game!",
      "실행 시 더 많은 내부 저장 공간이 필요합니다.",
      "ต้องเพิ่มพื้นที่จัดเก็บข้อมูลภายในเพื่อใช้งาน",
      "Anda perlu mengosongkan memori HP Anda untuk melanjutkan",
      "Cần giải phóng thêm càng nhiều không gian lưu trữ nội bộ mới có thể vận hành"}},
    {"LoginTips006",
     {"约有<color=#FFBA8DFF>{0}M</color>资源需要更新，是否进行更新？\n<color=#8DF6FFFF>（建议在wifi环境内下载）</color>",
      "約有<color=#FFBA8DFF>{0}M</color>資源需要更新，是否進行更新？\n<color=#8DF6FFFF>（建議在wifi環境內下載）</color>",
      "Approximately <color=#FFBA8DFF>{0}M</color> of resources need to be updated. Would you like to "
      "update?\n"
      "<color=#8DF6FFFF>(A Wi-Fi connection is recommended when updating!)</color>",
      "업데이트할 리소스가 약 <color=#FFBA8DFF>{0}M</color> 있습니다. 계속하겠습니까?\n"
      "<color=#8DF6FFFF>(wifi 환경에서 다운로드 권장)</color>",
      "มี<color=#FFBA8DFF>{0}M</color>ข้อมูลที่จำเป็นต้องอัพเดต ยืนยันที่จะดำเนินการหรือไม่?\n"
      "<color=#8DF6FFFF>（แนะนำให้ใช้ WiFi ในการดาวน์โหลด）</color>",
      "Ada <color=#FFBA8DFF>{0}M</color> data perlu diperbarui，ingin perbarui sekarang？\n"
      "<color=#8DF6FFFF>（Disarankan mengunduh menggunakan Wifi）</color>",
      "Dự kiến khoảng <color=#FFBA8DFF>{0}M</color> tài nguyên cần cập nhật, tiến hành cập nhật không?\n"
      "<color=#8DF6FFFF>(Đề nghị tải xuống trong môi trường wifi)</color>"}},
    {"LoginTips041",
     {"无法获取资源列表，请检查网络后重试。\n",
      "無法獲取資源列表，請檢查網路後重試。\n",
      "Unable to retrieve resource list. Please check your connection and try again.\n",
      "리소스 리스트를 불러올 수 없습니다. 네트워크 점검 후 다시 시도하세요.\n",
      "ไม่สามารถดาวน์โหลดไฟล์ข้อมูลได้ โปรดตรวจสอบสัญญาณเน็ตอีกครั้ง\n",
      "Gagal mendapatkan daftar informasi, harap periksa jaringan internet dan coba lagi.\n",
      "Không thể nhận danh sách tài nguyên, mời kiểm tra mạng internet và thử lại.\n"}},
    {"ConfirmTips001", {"确认", "確認", "Confirm", "확인", "ยืนยัน", "OK", "Xác nhận"}},
    {"ConfirmTips002", {"取消", "", "Cancel", "취소", "ยกเลิก", "Batal", "Hủy"}},
    {"ui_Carrousel_005", {"提示", "", "Notice", "알림", "แจ้งเตือน", "Tips", "Nhắc nhở"}},
    {"LoginTips040",
     {"无法获取版本信息，请检查网络后重试。\n",
      "無法獲取版本資訊，請檢查網路後重試。\n",
      "Unable to obtain version information. Please check your connection and try again.\n",
      "버전 정보를 불러올 수 없습니다. 네트워크 점검 후 다시 시도하세요.\n",
      "ไม่สามารถรับข้อมูลเวอร์ชั่นนี้ได้ โปรดตรวจสอบสัญญาณเน็ต และลองใหม่อีกครั้ง\n",
      "Gagal mendapatkan informasi update, harap periksa jaringan internet dan coba lagi.\n",
      "Không thể nhận thông tin phiên bản, mời kiểm tra mạng internet và thử lại.\n"}},
    {"LoginTips031",
     {"确定要结束游戏吗？",
      "確定要結束遊戲嗎？",
      "Exit game?",
      "게임을 종료하겠습니까?",
      "ยืนยันที่จะออกจากเกมหรือไม่?",
      "Yakin ingin mengakhiri permainan?",
      "Có chắc muốn dừng game không?"}},
    {"LoginTips010",
     {"版本已升级，安装新版本后才能进入游戏请前往下载！",
      "版本已升級，安裝新版本後才能進入遊戲請前往下載！",
      "New update available, install now to enter the game.Install",
      "업그레이드가 있습니다. 신규 버전 설치 후 게임을 시작할 수 있습니다.다운로드하세요!",
      "เวอร์ชั่นถูกอัพเกรดแล้ว ต้องทำการติดตั้งเวอร์ชั่นใหม่ก่อน ถึงจะเข้าเกมได้กรุณาไปทำการดาวน์โหลด!",
      "Versi telah diperbarui, Anda baru bisa login setelah install versi terbaru\nUnduh segera!",
      "Phiên bản đã nâng cấp, cần cài đặt phiên bản mới rồi mới có thể vào game \n\nMời đến tải!"}},
    {"LoginTips048",
     {"首次完成下载后领取新手大礼（仅限单账号下的首个角色）",
      "首次下載完成後可領取新手大禮（僅限單帳號下的首個角色）！",
      "Get a welcome pack after the download is complete (Only the first character of each account)",
      "첫 다운로드 완료 후 초보자 선물을 수령하세요(한 계정당 첫 번째 캐릭터에만 해당됩니다)",
      "หลังดาวน์โหลดครั้งแรกเสร็จสิ้นรับแพ็กมือใหม่ (เฉพาะตัวละครแรกของแต่ละบัญชี)",
      "Dapatkan pack newbie mewah setelah selesai download pertama kali! (Hanya karakter pertama setiap akun)",
      "Hoàn thành tải game lần đầu, sẽ được nhận Thưởng Tân Thủ (chỉ tặng cho nhân vật đầu tiên trong mỗi "
      "tài khoản)"}},
    {"LoginTips094",
     {"游戏资源信息有误：",
      "",
      "Incorrect game resource information: ",
      "",
      "ข้อผิดพลาดของข้อมูลทรัพยากรในเกม: ",
      "Informasi Resource Game Salah: ",
      "Thông tin tài nguyên game không đúng: "}},
    {"LoginTips095",
     {"游戏资源校验失败：",
      "",
      "Failed to verify game resource: ",
      "",
      "ความล้มเหลวของการตรวจสอบทรัพยากรในเกม: ",
      "Gagal Verifikasi Resource Game: ",
      "Xác thực tài nguyên game không thành công: "}},
    {"LoginTips096",
     {"当前网络环境有误，\n请检查网络后重试：",
      "",
      "Network environment error.\nPlease check your connection and try again: ",
      "",
      "เกิดข้อผิดพลาดทางเครือข่ายปัจจุบัน\nโปรดตรวจสอบการเชื่อมต่อแล้วลองใหม่: ",
      "Jaringan saat ini bermasalah,\nharap periksa jaringan dan coba lagi nanti: ",
      "Môi trường mạng hiện tại không đúng, \nvui lòng kiểm tra mạng và thử lại: "}},
    {"LoginTips097",
     {"当前服务器环境错误，\n请检查环境后重试：",
      "",
      "Server environment error.\nPlease check your environment and try again: ",
      "",
      "เกิดข้อผิดพลาดทางเซิร์ฟเวอร์ปัจจุบัน\nโปรดตรวจสอบแล้วลองใหม่: ",
      "Server saat ini bermasalah,\nharap periksa dulu dan coba lagi nanti: ",
      "Môi trường máy chủ hiện tại không đúng, \nvui lòng kiểm tra môi trường và thử lại: "}},
    {"LoginTips098",
     {"系统错误：",
      "",
      "System error:！",
      "",
      "ระบบผิดพลาด: ",
      "Sistem Error: ",
      "Lỗi hệ thống: "}},
    {"LoginTips099",
     {"好像发生了一些意外的问题，请联系客服了解详情：",
      "",
      "Something unexpected has happened. Please get in touch with customer service: ",
      "",
      "มีปัญหาที่ไม่คาดคิดเกิดขึ้น โปรดติดต่อ GM เพื่อทราบรายละเอียด: ",
      "Telah terjadi masalah di luar dugaan, harap hubungi Customer Service (CS) untuk informasi lebih "
      "lanjut: ",
      "Hình như đã xảy ra một vài sự cố không mong muốn, vui lòng liên hệ CSKH để biết chi tiết: "}},
    {"LoginTips100",
     {"当前设备未开启存储权限，\n请检查环境后重试！",
      "",
      "Storage permission is disabled on the device.\nPlease check your environment and try again.",
      "",
      "อุปกรณ์ปัจจุบันยังไม่เปิดใช้งานสิทธิ์การจัดเก็บ\nโปรดตรวจสอบแล้วลองใหม่!",
      "Perangkat saat ini belum mengizinkan otorisasi,\nharap periksa dulu dan coba lagi nanti!",
      "Thiết bị hiện tại chưa bật quyền lưu, \nvui lòng kiểm tra môi trường và thử lại!"}},
    {"LoginTips101",
     {"当前设备存储空间不足，\n请检查环境后重试！",
      "",
      "Insufficient storage on the device.\nPlease check your environment and try again.",
      "",
      "อุปกรณ์ปัจจุบันมีพื้นที่จัดเก็บไม่เพียงพอ\nโปรดตรวจสอบแล้วลองใหม่!",
      "Ruangan perangkat saat ini tidak cuku,\nharap periksa dulu dan coba lagi nanti!",
      "Dung lượng lưu trữ của thiết bị hiện tại không đủ, \nvui lòng kiểm tra môi trường và thử lại!"}},
    {"DownloadDonePushMessageTitle", {"下载", "", "Download", "", "ดาวน์โหลด", "Download", "Tải"}},
    {"DownloadDonePushMessageSubTitle",
     {"游戏下载",
      "",
      "Download the Game",
      "",
      "ดาวน์โหลดเกม",
      "Download Game",
      "Tải game"}},
    {"DownloadDonePushMessageBody",
     {"应用已下载完成",
      "",
      "The App has been downloaded",
      "",
      "ดาวน์โหลดแอปพลิเคชันเสร็จสิ้น",
      "Sudah download game",
      "Ứng dụng đã được tải về"}},
    {"PackageDownloadingText", {"欢迎你，冒险家"}},
    {"PackageDownloading", {"资源下载中......"}},
    {"GameLoading", {"正在载入游戏......"}},
    // clang-format on
};

}  // namespace

// Hands out the one shared list: what Init adds through one pointer is seen through the others as
// well.
Ptr<ValueList> InnerLangConfig::langList() {
    // Allocated once and not deleted, so nothing that runs at the end of the program finds the
    // list destroyed.
    static auto& lists = *new Ptr(Make<ValueList>());
    return lists;
}

void InnerLangConfig::Init() {
    static bool isDone = false;
    // exchange returns the former value while setting the new one: the first call gets false and
    // goes on, later calls get true and leave. Without this a second call would append the seven
    // lists again, and the test would count 14.
    if (std::exchange(isDone, true)) return;
    // Fixes the order of the lists, with Korean, type 4, at the end. Position and type part ways
    // from the fourth list on: position 3 holds type 5, position 6 holds type 4. Code that wants a
    // certain language should therefore compare langType and not compute a position from the type.
    for (const int type : {1, 2, 3, 5, 6, 7, 4}) {
        const auto list = Make<LanguageList>(type);
        for (const auto& [key, texts] : kTexts) {
            // An empty English text marks a row for simplified Chinese alone. Type 1 takes all 28
            // rows; the other types skip the last three and end up with 25. Without this line type
            // 2 would show simplified texts for these rows, and the types 3 to 7 would get empty
            // ones.
            if (type > 1 && texts[2].empty()) continue;
            // Falls back by one column and no further. LoginTips094 has no Korean text, so type 4
            // takes texts[2], the English one; ConfirmTips002 has none in the traditional script,
            // so type 2 takes texts[0]. With two empty neighbours the result would be empty too.
            // The first column must be filled in each row, since type 1 would otherwise read
            // texts[-1].
            list->AddLang(key, std::string(texts[type - 1].empty() ? texts[type - 2] : texts[type - 1]));
        }
        // The list joins the shared one after its last row, so a reader of langList does not meet
        // it half filled.
        langList()->Add(list);
    }
}

// The quoted names are separate from the C++ ones: renaming a member leaves the registered name as
// it is, and the reverse.
HALCYON_DESCRIBE(LanguagePair) {
    type.Constructor<std::string, std::string>("", "")
        .Property("key", &LanguagePair::key)
        .Property("value", &LanguagePair::value);
}
// languageList is registered for reading; entries come in through AddLang, the same way Init fills
// it.
HALCYON_DESCRIBE(LanguageList) {
    type.Constructor<int>()
        .Property("langType", &LanguageList::langType)
        .ReadOnly("languageList", &LanguageList::languageList)
        .Method("AddLang", &LanguageList::AddLang);
}
// langList is a static function in C++ but is registered as a property, so reading it by name
// yields the shared list.
HALCYON_DESCRIBE(InnerLangConfig) {
    type.Method("Init", &InnerLangConfig::Init).Property("langList", &InnerLangConfig::langList);
}

}  // namespace halcyon
