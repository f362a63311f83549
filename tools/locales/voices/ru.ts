/*
 * Holds the Russian voice as plain data behind the shared `Voice` type. Its weight lies in
 * `settled`, which fixes finished wordings by text key, while `manner` and `terms` are empty. The
 * pattern in `never` describes spellings and forms of address that the language is to avoid.
 */
import type { Voice } from '../voice'

/**
 * The lookarounds in `never` stand in for `\b`, which in JavaScript knows only ASCII letters and
 * would see no word edges in Cyrillic. They make the pronouns match as whole words: "Ты" is
 * caught, but "цветы" is not, because a letter stands before its "ты". `\p{L}` needs the `u` flag.
 */
export const voice: Voice = {
  manner: [],
  terms: {},
  settled: {
    'nav.discover': 'Обзор',
    'nav.create': 'Создать',
    'nav.profile': 'Профиль',
    'settings.follow_system': 'Системный',
    'common.loading': 'Загрузка…',
    'common.confirm': 'Подтвердить',
    'common.cancel': 'Отмена',
    'credits.title': 'Купить кредиты',
    'credits.unit': 'кредиты',
    'membership.title': 'Подписка',
    'membership.banner.qova_member': 'Участник QOVA',
    'chat.greeting': 'Привет, я Qova.',
    'chat.placeholder': 'Опишите песню, которую хотите создать',
    'profile.work.yinli_chart': 'Чарт QOVA',
    'profile.work.yinli_score': '{value1} QOVA',
    'profile.work.rank_position': 'Место {value1}',
    'common.http_request_failed':
      'Не удалось выполнить запрос (HTTP {status}). Попробуйте ещё раз.',
    'common.request_cancelled': 'Запрос отменён.',
    'creation.required_credits': 'Вам нужно еще {count} кредитов для генерации.',
    'credits.insufficient': 'Недостаточно кредитов. Доступно: {available}; требуется: {required}.',
    'membership.annual_evidence_policy_notice':
      'С {date} 12 подтверждений по годовому плану выдаются не как {monthly}, а как {upfront}. Остаток по ранее купленным действующим годовым планам уже начислен.',
    'profile.work.included_album': 'включено в альбом',
    'song.actions.ownership_confirmation': 'Подтверждение прав',
    'profile.header.user_medals': 'Медали пользователя',
    'settings.developer_hint': 'Навыки агента и инструменты CLI',
  },
  never: /ё|\u00A0|(?<!\p{L})[Тт](?:ы|ебя|вой)(?!\p{L})/u,
  end: 'english',
}
