/** The texts of the phone itself in all languages but English, in the order of the names in `systemTexts.ts`. */
export const systemTranslations: Record<string, string> = {
  'zh-Hans':
    '确定|取消|返回|关闭|保存|加载中|页面无法打开|QOVA 已关闭|重新打开|已保存|保存失败|复制链接|选择文件|QOVA 有新版本|请在浏览器中打开本站的设置并允许',
  'zh-Hant':
    '確定|取消|返回|關閉|儲存|載入中|頁面無法開啟|QOVA 已關閉|重新開啟|已儲存|儲存失敗|複製連結|選擇檔案|QOVA 有新版本|請在瀏覽器中開啟本網站的設定並允許',
  ja: 'OK|キャンセル|戻る|閉じる|保存|読み込み中|ページを開けませんでした|QOVA は終了しました|もう一度開く|保存しました|保存できませんでした|リンクをコピー|ファイルを選択|QOVA の新しいバージョンがあります|ブラウザのこのサイトの設定で許可してください',
  ko: '확인|취소|뒤로|닫기|저장|불러오는 중|페이지를 열 수 없습니다|QOVA가 종료되었습니다|다시 열기|저장했습니다|저장하지 못했습니다|링크 복사|파일 선택|QOVA의 새 버전이 있습니다|브라우저의 이 사이트 설정에서 허용하세요',
  de: 'OK|Abbrechen|Zurück|Schließen|Sichern|Lädt|Diese Seite ließ sich nicht öffnen|QOVA ist beendet|Neu öffnen|Gesichert|Sichern fehlgeschlagen|Link kopieren|Datei auswählen|Es gibt eine neue Version von QOVA|Erlaube es im Browser, in den Einstellungen für diese Website',
  fr: 'OK|Annuler|Retour|Fermer|Enregistrer|Chargement|Impossible d’ouvrir cette page|QOVA est fermé|Rouvrir|Enregistré|Échec de l’enregistrement|Copier le lien|Choisir un fichier|Une nouvelle version de QOVA est disponible|Autorisez-le dans votre navigateur, dans les réglages de ce site',
  es: 'Aceptar|Cancelar|Atrás|Cerrar|Guardar|Cargando|No se pudo abrir la página|QOVA está cerrada|Abrir de nuevo|Guardado|No se pudo guardar|Copiar enlace|Elegir un archivo|Hay una nueva versión de QOVA|Permítelo en tu navegador, en los ajustes de este sitio',
  pt: 'OK|Cancelar|Voltar|Fechar|Salvar|Carregando|Não foi possível abrir a página|O QOVA foi fechado|Abrir de novo|Salvo|Não foi possível salvar|Copiar link|Escolher um arquivo|Há uma nova versão do QOVA|Permita no navegador, nas configurações deste site',
  it: 'OK|Annulla|Indietro|Chiudi|Salva|Caricamento|Impossibile aprire la pagina|QOVA è chiusa|Riapri|Salvato|Salvataggio non riuscito|Copia link|Scegli un file|È disponibile una nuova versione di QOVA|Consentilo nel browser, nelle impostazioni di questo sito',
  ru: 'ОК|Отмена|Назад|Закрыть|Сохранить|Загрузка|Не удалось открыть страницу|QOVA закрыто|Открыть снова|Сохранено|Не удалось сохранить|Скопировать ссылку|Выбрать файл|Вышла новая версия QOVA|Разрешите это в браузере, в настройках этого сайта',
  ar: 'حسنًا|إلغاء|رجوع|إغلاق|حفظ|جارٍ التحميل|تعذّر فتح هذه الصفحة|تم إغلاق QOVA|فتح من جديد|تم الحفظ|تعذّر الحفظ|نسخ الرابط|اختيار ملف|يتوفر إصدار جديد من QOVA|اسمح بذلك في المتصفح، من إعدادات هذا الموقع',
  hi: 'ठीक है|रद्द करें|वापस|बंद करें|सहेजें|लोड हो रहा है|यह पेज नहीं खुल सका|QOVA बंद है|फिर से खोलें|सहेजा गया|सहेजा नहीं जा सका|लिंक कॉपी करें|फ़ाइल चुनें|QOVA का नया संस्करण उपलब्ध है|अपने ब्राउज़र में इस साइट की सेटिंग में अनुमति दें',
  id: 'Oke|Batal|Kembali|Tutup|Simpan|Memuat|Halaman tidak dapat dibuka|QOVA ditutup|Buka lagi|Tersimpan|Gagal menyimpan|Salin tautan|Pilih file|Ada versi baru QOVA|Izinkan di browser Anda, pada setelan situs ini',
  ms: 'OK|Batal|Kembali|Tutup|Simpan|Memuatkan|Halaman tidak dapat dibuka|QOVA ditutup|Buka semula|Disimpan|Gagal menyimpan|Salin pautan|Pilih fail|Ada versi baharu QOVA|Benarkan dalam pelayar anda, pada tetapan tapak ini',
  fil: 'OK|Kanselahin|Bumalik|Isara|I-save|Naglo-load|Hindi mabuksan ang page|Sarado na ang QOVA|Buksan muli|Na-save|Hindi na-save|Kopyahin ang link|Pumili ng file|May bagong bersyon ng QOVA|Payagan ito sa iyong browser, sa settings ng site na ito',
  vi: 'OK|Hủy|Quay lại|Đóng|Lưu|Đang tải|Không mở được trang này|QOVA đã đóng|Mở lại|Đã lưu|Không lưu được|Sao chép liên kết|Chọn tệp|Có phiên bản mới của QOVA|Hãy cho phép trong trình duyệt, ở phần cài đặt của trang này',
  th: 'ตกลง|ยกเลิก|กลับ|ปิด|บันทึก|กำลังโหลด|เปิดหน้านี้ไม่ได้|ปิด QOVA แล้ว|เปิดอีกครั้ง|บันทึกแล้ว|บันทึกไม่ได้|คัดลอกลิงก์|เลือกไฟล์|QOVA มีเวอร์ชันใหม่|อนุญาตได้ในเบราว์เซอร์ ที่การตั้งค่าของเว็บไซต์นี้',
  km: 'យល់ព្រម|បោះបង់|ថយក្រោយ|បិទ|រក្សាទុក|កំពុងផ្ទុក|មិនអាចបើកទំព័រនេះបានទេ|QOVA បានបិទ|បើកម្ដងទៀត|បានរក្សាទុក|មិនអាចរក្សាទុកបានទេ|ចម្លងតំណ|ជ្រើសរើសឯកសារ|មានកំណែថ្មីនៃ QOVA|អនុញ្ញាតក្នុងកម្មវិធីរុករក ត្រង់ការកំណត់សម្រាប់គេហទំព័រនេះ',
  lo: 'ຕົກລົງ|ຍົກເລີກ|ກັບຄືນ|ປິດ|ບັນທຶກ|ກຳລັງໂຫຼດ|ເປີດໜ້ານີ້ບໍ່ໄດ້|QOVA ປິດແລ້ວ|ເປີດອີກຄັ້ງ|ບັນທຶກແລ້ວ|ບັນທຶກບໍ່ໄດ້|ສຳເນົາລິ້ງ|ເລືອກໄຟລ໌|QOVA ມີເວີຊັນໃໝ່|ອະນຸຍາດໃນບຣາວເຊີ ທີ່ການຕັ້ງຄ່າຂອງເວັບໄຊນີ້',
  my: 'အိုကေ|မလုပ်တော့|နောက်သို့|ပိတ်ရန်|သိမ်းရန်|ဖွင့်နေသည်|ဤစာမျက်နှာကို ဖွင့်မရပါ|QOVA ပိတ်ပြီးပါပြီ|ပြန်ဖွင့်ရန်|သိမ်းပြီးပါပြီ|သိမ်း၍မရပါ|လင့်ခ်ကို ကူးယူရန်|ဖိုင်ရွေးရန်|QOVA ဗားရှင်းအသစ် ရှိပါသည်|ဘရောက်ဇာရှိ ဤဝဘ်ဆိုက်၏ ဆက်တင်တွင် ခွင့်ပြုပါ',
}
