/** What the refusals that several areas know say to the user, in English and in Chinese. */
export const refusalTexts = {
  NOT_SIGNED_IN: ['Please log in to continue', '请先登录'],
  NOT_FOUND: ['We can’t find that any more', '内容不存在或已被删除'],
  NOT_ALLOWED: ['This belongs to someone else', '没有操作权限'],
  INVALID_REQUEST: ['Something in this request is missing', '请求参数有误'],
  SERVER_FAILED: ['Something went wrong on our side', '服务器开小差了，请稍后再试'],
  REQUEST_FAILED: ['That didn’t work. Please send it again', '没有成功，请重新发送'],

  INVALID_PHONE: ['Check the phone number', '手机号格式不正确'],
  PHONE_COUNTRY_UNSUPPORTED: ['We can’t send codes to this region yet', '暂不支持该地区的手机号'],
  PHONE_RATE_LIMITED: ['Too many codes. Wait a minute, then try again', '发送过于频繁，请稍后再试'],
  INVALID_PHONE_CODE: ['That code is wrong or has expired', '验证码错误或已过期'],
  CODE_LOCKED: ['Too many wrong codes. Ask for a new one', '错误次数过多，请重新获取验证码'],
  PHONE_NOT_BOUND: ['This account has no phone number', '当前账号未绑定手机号'],
  INVALID_PHONE_TICKET: ['Verify your current number again', '原手机号验证已过期，请重新验证'],
  PHONE_IN_USE: ['This number belongs to another account', '该手机号已被其他账号使用'],
  PHONE_UNCHANGED: ['This is already your number', '新手机号与当前手机号相同'],
  PHONE_CHANGE_CONFLICT: ['This number was taken a moment ago', '手机号状态已变化，请重新操作'],
  PHONE_CHANGE_LIMITED: ['You can change your number once a month', '本月更换次数已用完'],
  PHONE_ACCOUNT_TOO_NEW: [
    'New accounts can’t change their number yet',
    '账号注册时间过短，暂不能更换',
  ],
  PHONE_REGISTERED: [
    'This number already has an account. Log in instead',
    '该手机号已注册，请直接登录',
  ],
  PHONE_RESTS: [
    'The account with this number was deleted. It can be used again after six months',
    '该手机号的账号已注销，六个月后才能重新注册',
  ],

  INVALID_EMAIL: ['Check the e-mail address', '邮箱格式不正确'],
  EMAIL_IN_USE: ['This address belongs to another account', '该邮箱已被其他账号使用'],
  EMAIL_RATE_LIMITED: ['Too many codes. Wait a minute, then try again', '发送过于频繁，请稍后再试'],
  INVALID_EMAIL_CODE: ['That code is wrong or has expired', '验证码错误或已过期'],
  EMAIL_CHANGE_LIMITED: ['You have changed your address today already', '今日更换次数已用完'],

  EMAIL_NOT_FOUND: ['No account has this e-mail address', '该邮箱未绑定账号'],
  PASSWORD_NOT_SET: ['This account has no password yet. Log in with a code', '该账号未设置密码'],
  WRONG_PASSWORD: ['The account or the password is wrong', '账号或密码错误'],
  LOGIN_LOCKED: [
    'Too many wrong passwords. Try again in ten minutes',
    '错误次数过多，请十分钟后再试',
  ],
  INVALID_PASSWORD: ['A password has 6 to 32 characters', '密码长度应为 6 到 32 位'],
  NO_PASSWORD_RECIPIENT: ['Link a phone number or an e-mail address first', '请先绑定手机号或邮箱'],
  PROVIDER_REFUSED: ['The sign-in could not be confirmed', '第三方登录验证失败'],
  OPEN_TOKEN_INVALID: ['This link has expired', '链接已失效'],
  TOO_MANY_REQUESTS: ['A little slower, please', '请求过于频繁，请稍后再试'],

  NICKNAME_INVALID: ['A name has 1 to 12 characters', '昵称长度应为 1 到 12 个字符'],
  QOVA_ID_INVALID: [
    'An ID has 6 to 15 letters and digits, not digits alone',
    'ID 应为 6 到 15 位字母和数字，不能是纯数字',
  ],
  QOVA_ID_TAKEN: ['This ID is taken', '该 ID 已被使用'],
  QOVA_ID_COOLDOWN: ['You have changed your ID recently', 'ID 近期已修改过'],
  CANNOT_FOLLOW_SELF: ['You can’t follow yourself', '不能关注自己'],

  SONG_PIN_REPLACEMENT_REQUIRED: ['Two works are pinned already', '最多置顶两首作品'],
  SONG_PIN_REPLACEMENT_STALE: ['Your pinned works have changed', '置顶作品已变化，请重新选择'],
  PLAYLIST_TITLE_REQUIRED: ['Give it a name first', '请输入名称'],
  CANNOT_COLLECT_OWN: ['You can’t save your own playlist', '不能收藏自己的歌单'],
  LYRICS_REVISION_CONFLICT: ['These lyrics were changed meanwhile', '歌词已被更新，请刷新后重试'],
  NEED_VIP: ['Members can download songs', '开通会员后即可下载'],
  NEED_TIER_UPGRADE: ['This needs a higher membership', '当前会员等级不支持，请升级'],
  NEED_EVIDENCE: ['Get a proof of creation first', '请先完成存证'],
  NOT_AVAILABLE: ['This isn’t available yet', '该功能暂未开放'],
  INSUFFICIENT_CREDIT: ['You need more credits', '积分不足'],

  MINOR_PASSWORD_INVALID: ['The password is not right', '密码错误'],
  MINOR_PASSWORD_FORMAT: ['The password has 4 digits', '密码应为 4 位数字'],
  MINOR_NOT_BOUND: ['Minor mode has not been set up on this device', '该设备尚未设置未成年人模式'],
} as const satisfies Record<string, readonly [english: string, chinese: string]>

export type RefusalKey = keyof typeof refusalTexts
