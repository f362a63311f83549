/*
 * Holds the Arabic voice, which works mainly through checks: findVoiceFault compares fixed
 * messages with their settled text and puts the others through the never pattern and the closing
 * mark. With no manner lines and no terms, notesFor prints every term as "not settled yet", and
 * findStrayTerms has nothing to report.
 */
import type { Voice } from '../voice'

/**
 * Settled texts are compared before the pattern runs, so they are exempt from it. The u flag is
 * needed for \p{Bidi_Control}; a g flag would make exec carry its position from one message to the
 * next. A question in English needs a closing question mark here too: "?" is refused by never,
 * while "؟" satisfies both checks.
 */
export const voice: Voice = {
  manner: [],
  terms: {},
  settled: {
    'nav.discover': 'اكتشف',
    'nav.create': 'إنشاء',
    'nav.profile': 'الملف الشخصي',
    'settings.follow_system': 'الافتراضي للنظام',
    'common.loading': 'جاري التحميل…',
    'common.confirm': 'تأكيد',
    'common.cancel': 'إلغاء',
    'credits.title': 'شراء أرصدة',
    'credits.unit': 'أرصدة',
    'membership.title': 'العضوية',
    'membership.banner.qova_member': 'عضو QOVA',
    'chat.greeting': 'مرحباً، أنا Qova.',
    'chat.placeholder': 'صف الأغنية التي تريد إنشاءها',
    'profile.work.yinli_chart': 'مخطط QOVA',
    'profile.work.yinli_score': '{value1} QOVA',
    'profile.work.rank_position': 'المرتبة {value1}',
    'common.http_request_failed': 'تعذّر إكمال الطلب (HTTP {status}). يُرجى المحاولة مرة أخرى.',
    'creation.required_credits': 'تحتاج إلى {count} أرصدة إضافية للإنشاء.',
    'credits.insufficient': 'أرصدة غير كافية. المتاح: {available}؛ المطلوب: {required}.',
    'membership.annual_evidence_policy_notice':
      'اعتبارًا من {date}، تتحول مرات التوثيق الـ12 في العضوية السنوية من {monthly} إلى {upfront}. وقد أُضيف الرصيد المتبقي للعضويات السنوية المشتراة سابقًا والتي لا تزال سارية.',
    'profile.playlists.user_album_empty': 'الألبوم الأول لـ TA لا يزال قيد التحضير',
    'chat.audio_upload.wechat_audio_selection_hint':
      'عندما تكون على وشك تحديد صوت من دردشة WeChat، يمكنك إرساله إلى "مساعد نقل الملفات" أولاً',
    'profile.work.included_album': 'مضمن في الألبوم',
    'song.actions.ownership_confirmation': 'تأكيد الملكية',
    'profile.playlists.new_collection': '{value1} جديد',
  },
  never: /[,;?٠-٩]|\p{Bidi_Control}/u,
  end: 'english',
}
