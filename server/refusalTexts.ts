/** Texts of the refusals that several areas share. */
import { type Text, texts } from './texts'

/**
 * Maps each error key to its wording in English, Chinese, German and Arabic, passed to `texts` by
 * position, so a new entry must keep that order. Limits are written out in the sentences, such as
 * 6 to 32 characters or ten minutes, so changing such a limit elsewhere means editing each
 * language that mentions it. Phone and e-mail codes have separate keys even where their wording is
 * the same, so either can change alone. `satisfies` checks every value as a `Text` but keeps the
 * exact keys, which a type annotation would widen to any string.
 */
export const refusalTexts = {
  NOT_SIGNED_IN: texts(
    'Please log in to continue',
    '请先登录',
    'Melde dich an, um weiterzumachen',
    'سجّل الدخول للمتابعة',
  ),
  NOT_FOUND: texts(
    'We can’t find that any more',
    '内容不存在或已被删除',
    'Das finden wir nicht mehr',
    'لم نعد نجد هذا',
  ),
  NOT_ALLOWED: texts(
    'This belongs to someone else',
    '没有操作权限',
    'Das gehört jemand anderem',
    'هذا يخص شخصًا آخر',
  ),
  BLOCKED: texts(
    'You can’t contact this person',
    '你无法与对方互动',
    'Du kannst diese Person nicht erreichen',
    'لا يمكنك التواصل مع هذا الشخص',
  ),
  INVALID_REQUEST: texts(
    'Something in this request is missing',
    '请求参数有误',
    'In dieser Anfrage fehlt etwas',
    'هناك شيء ناقص في هذا الطلب',
  ),
  SERVER_FAILED: texts(
    'Something went wrong on our side',
    '服务器开小差了，请稍后再试',
    'Bei uns ist etwas schiefgegangen',
    'حدث خطأ من جهتنا',
  ),
  REQUEST_FAILED: texts(
    'That didn’t work. Please send it again',
    '没有成功，请重新发送',
    'Das hat nicht geklappt. Versuch es noch einmal',
    'لم ينجح ذلك. حاول مجددًا',
  ),

  INVALID_PHONE: texts(
    'Check the phone number',
    '手机号格式不正确',
    'Prüfe die Telefonnummer',
    'تحقق من رقم الهاتف',
  ),
  PHONE_COUNTRY_UNSUPPORTED: texts(
    'We can’t send codes to this region yet',
    '暂不支持该地区的手机号',
    'In diese Region können wir noch keine Codes senden',
    'لا يمكننا إرسال رموز إلى هذه المنطقة بعد',
  ),
  PHONE_RATE_LIMITED: texts(
    'Too many codes. Wait a minute, then try again',
    '发送过于频繁，请稍后再试',
    'Zu viele Codes. Warte eine Minute und versuch es noch einmal',
    'رموز كثيرة. انتظر دقيقة ثم حاول مجددًا',
  ),
  INVALID_PHONE_CODE: texts(
    'That code is wrong or has expired',
    '验证码错误或已过期',
    'Der Code ist falsch oder abgelaufen',
    'الرمز خاطئ أو انتهت صلاحيته',
  ),
  CODE_LOCKED: texts(
    'Too many wrong codes. Ask for a new one',
    '错误次数过多，请重新获取验证码',
    'Zu viele falsche Codes. Fordere einen neuen an',
    'رموز خاطئة كثيرة. اطلب رمزًا جديدًا',
  ),
  PHONE_NOT_BOUND: texts(
    'This account has no phone number',
    '当前账号未绑定手机号',
    'Dieses Konto hat keine Telefonnummer',
    'لا يوجد رقم هاتف لهذا الحساب',
  ),
  INVALID_PHONE_TICKET: texts(
    'Verify your current number again',
    '原手机号验证已过期，请重新验证',
    'Bestätige deine jetzige Nummer noch einmal',
    'أكّد رقمك الحالي مرة أخرى',
  ),
  PHONE_IN_USE: texts(
    'This number belongs to another account',
    '该手机号已被其他账号使用',
    'Diese Nummer gehört zu einem anderen Konto',
    'هذا الرقم يخص حسابًا آخر',
  ),
  PHONE_UNCHANGED: texts(
    'This is already your number',
    '新手机号与当前手机号相同',
    'Das ist schon deine Nummer',
    'هذا هو رقمك بالفعل',
  ),
  PHONE_CHANGE_CONFLICT: texts(
    'This number was taken a moment ago',
    '手机号状态已变化，请重新操作',
    'Diese Nummer wurde gerade vergeben',
    'أُخذ هذا الرقم قبل لحظات',
  ),
  PHONE_CHANGE_LIMITED: texts(
    'You can change your number once a month',
    '本月更换次数已用完',
    'Du kannst deine Nummer einmal im Monat ändern',
    'يمكنك تغيير رقمك مرة واحدة في الشهر',
  ),
  PHONE_ACCOUNT_TOO_NEW: texts(
    'New accounts can’t change their number yet',
    '账号注册时间过短，暂不能更换',
    'Neue Konten können ihre Nummer noch nicht ändern',
    'لا يمكن للحسابات الجديدة تغيير رقمها بعد',
  ),
  PHONE_REGISTERED: texts(
    'This number already has an account. Log in instead',
    '该手机号已注册，请直接登录',
    'Zu dieser Nummer gibt es schon ein Konto. Melde dich damit an',
    'لهذا الرقم حساب بالفعل. سجّل الدخول به',
  ),
  PHONE_RESTS: texts(
    'The account with this number was deleted. It can be used again after six months',
    '该手机号的账号已注销，六个月后才能重新注册',
    'Das Konto mit dieser Nummer wurde gelöscht. Nach sechs Monaten ist sie wieder frei',
    'حُذف الحساب المرتبط بهذا الرقم. يمكن استخدامه مجددًا بعد ستة أشهر',
  ),

  INVALID_EMAIL: texts(
    'Check the e-mail address',
    '邮箱格式不正确',
    'Prüfe die E-Mail-Adresse',
    'تحقق من البريد الإلكتروني',
  ),
  EMAIL_IN_USE: texts(
    'This address belongs to another account',
    '该邮箱已被其他账号使用',
    'Diese Adresse gehört zu einem anderen Konto',
    'هذا البريد يخص حسابًا آخر',
  ),
  EMAIL_RATE_LIMITED: texts(
    'Too many codes. Wait a minute, then try again',
    '发送过于频繁，请稍后再试',
    'Zu viele Codes. Warte eine Minute und versuch es noch einmal',
    'رموز كثيرة. انتظر دقيقة ثم حاول مجددًا',
  ),
  INVALID_EMAIL_CODE: texts(
    'That code is wrong or has expired',
    '验证码错误或已过期',
    'Der Code ist falsch oder abgelaufen',
    'الرمز خاطئ أو انتهت صلاحيته',
  ),
  EMAIL_CHANGE_LIMITED: texts(
    'You have changed your address today already',
    '今日更换次数已用完',
    'Du hast deine Adresse heute schon geändert',
    'لقد غيّرت بريدك اليوم بالفعل',
  ),

  EMAIL_NOT_FOUND: texts(
    'No account has this e-mail address',
    '该邮箱未绑定账号',
    'Kein Konto hat diese E-Mail-Adresse',
    'لا يوجد حساب بهذا البريد',
  ),
  PASSWORD_NOT_SET: texts(
    'This account has no password yet. Log in with a code',
    '该账号未设置密码',
    'Dieses Konto hat noch kein Passwort. Melde dich mit einem Code an',
    'لا توجد كلمة مرور لهذا الحساب بعد. سجّل الدخول برمز',
  ),
  WRONG_PASSWORD: texts(
    'The account or the password is wrong',
    '账号或密码错误',
    'Das Konto oder das Passwort stimmt nicht',
    'الحساب أو كلمة المرور غير صحيحة',
  ),
  LOGIN_LOCKED: texts(
    'Too many wrong passwords. Try again in ten minutes',
    '错误次数过多，请十分钟后再试',
    'Zu viele falsche Passwörter. Versuch es in zehn Minuten noch einmal',
    'كلمات مرور خاطئة كثيرة. حاول بعد عشر دقائق',
  ),
  INVALID_PASSWORD: texts(
    'A password has 6 to 32 characters',
    '密码长度应为 6 到 32 位',
    'Ein Passwort hat 6 bis 32 Zeichen',
    'كلمة المرور من 6 إلى 32 حرفًا',
  ),
  NO_PASSWORD_RECIPIENT: texts(
    'Link a phone number or an e-mail address first',
    '请先绑定手机号或邮箱',
    'Verbinde zuerst eine Telefonnummer oder E-Mail-Adresse',
    'اربط أولًا رقم هاتف أو بريدًا إلكترونيًا',
  ),
  PROVIDER_REFUSED: texts(
    'The sign-in could not be confirmed',
    '第三方登录验证失败',
    'Die Anmeldung ließ sich nicht bestätigen',
    'تعذّر تأكيد تسجيل الدخول',
  ),
  OPEN_TOKEN_INVALID: texts(
    'This link has expired',
    '链接已失效',
    'Dieser Link ist abgelaufen',
    'انتهت صلاحية هذا الرابط',
  ),
  TOO_MANY_REQUESTS: texts(
    'A little slower, please',
    '请求过于频繁，请稍后再试',
    'Etwas langsamer, bitte',
    'أبطأ قليلًا من فضلك',
  ),

  NICKNAME_INVALID: texts(
    'A name has 1 to 12 characters',
    '昵称长度应为 1 到 12 个字符',
    'Ein Name hat 1 bis 12 Zeichen',
    'الاسم من 1 إلى 12 حرفًا',
  ),
  QOVA_ID_INVALID: texts(
    'An ID has 6 to 15 letters and digits, not digits alone',
    'ID 应为 6 到 15 位字母和数字，不能是纯数字',
    'Eine ID hat 6 bis 15 Buchstaben und Ziffern, nicht nur Ziffern',
    'المعرّف من 6 إلى 15 حرفًا ورقمًا، وليس أرقامًا فقط',
  ),
  QOVA_ID_TAKEN: texts(
    'This ID is taken',
    '该 ID 已被使用',
    'Diese ID ist vergeben',
    'هذا المعرّف محجوز',
  ),
  QOVA_ID_COOLDOWN: texts(
    'You have changed your ID recently',
    'ID 近期已修改过',
    'Du hast deine ID erst vor Kurzem geändert',
    'لقد غيّرت معرّفك مؤخرًا',
  ),
  CANNOT_FOLLOW_SELF: texts(
    'You can’t follow yourself',
    '不能关注自己',
    'Du kannst dir nicht selbst folgen',
    'لا يمكنك متابعة نفسك',
  ),

  SONG_PIN_REPLACEMENT_REQUIRED: texts(
    'Two works are pinned already',
    '最多置顶两首作品',
    'Zwei Werke sind schon angeheftet',
    'هناك عملان مثبّتان بالفعل',
  ),
  SONG_PIN_REPLACEMENT_STALE: texts(
    'Your pinned works have changed',
    '置顶作品已变化，请重新选择',
    'Deine angehefteten Werke haben sich geändert',
    'تغيّرت أعمالك المثبّتة',
  ),
  PLAYLIST_TITLE_REQUIRED: texts(
    'Give it a name first',
    '请输入名称',
    'Gib ihr zuerst einen Namen',
    'أعطها اسمًا أولًا',
  ),
  CANNOT_COLLECT_OWN: texts(
    'You can’t save your own playlist',
    '不能收藏自己的歌单',
    'Deine eigene Playlist kannst du nicht speichern',
    'لا يمكنك حفظ قائمتك أنت',
  ),
  LYRICS_REVISION_CONFLICT: texts(
    'These lyrics were changed meanwhile',
    '歌词已被更新，请刷新后重试',
    'Dieser Text wurde inzwischen geändert',
    'تغيّرت هذه الكلمات في هذه الأثناء',
  ),
  NEED_VIP: texts(
    'Members can download songs',
    '开通会员后即可下载',
    'Mitglieder können Songs herunterladen',
    'يمكن للأعضاء تنزيل الأغاني',
  ),
  NEED_TIER_UPGRADE: texts(
    'This needs a higher membership',
    '当前会员等级不支持，请升级',
    'Dafür braucht es eine höhere Mitgliedschaft',
    'يتطلب هذا عضوية أعلى',
  ),
  NEED_EVIDENCE: texts(
    'Get a proof of creation first',
    '请先完成存证',
    'Hol dir zuerst einen Nachweis',
    'وثّق الأغنية أولًا',
  ),
  NOT_AVAILABLE: texts(
    'This isn’t available yet',
    '该功能暂未开放',
    'Das gibt es noch nicht',
    'هذا غير متاح بعد',
  ),
  INSUFFICIENT_CREDIT: texts(
    'You need more credits',
    '积分不足',
    'Du brauchst mehr Credits',
    'تحتاج إلى أرصدة أكثر',
  ),

  MINOR_PASSWORD_INVALID: texts(
    'The password is not right',
    '密码错误',
    'Das Passwort stimmt nicht',
    'كلمة المرور غير صحيحة',
  ),
  MINOR_PASSWORD_FORMAT: texts(
    'The password has 4 digits',
    '密码应为 4 位数字',
    'Das Passwort hat 4 Ziffern',
    'كلمة المرور من 4 أرقام',
  ),
  MINOR_NOT_BOUND: texts(
    'Minor mode has not been set up on this device',
    '该设备尚未设置未成年人模式',
    'Der Jugendmodus ist auf diesem Gerät nicht eingerichtet',
    'لم يُعدّ وضع القاصرين على هذا الجهاز',
  ),
} satisfies Record<string, Text>

/**
 * The union of the exact keys above, so it follows the table by itself: a new entry extends it,
 * and removing one makes the type checker report places that still use that key as a `RefusalKey`.
 */
export type RefusalKey = keyof typeof refusalTexts
