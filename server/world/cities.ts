/*
 * Turns a time zone name into a city name to show. Zones in the table get a translated text;
 * another zone falls back on the last part of its own name, so "America/New_York" becomes the
 * plain string "New York", the same in every language. Callers must therefore handle both a `Text`
 * and a string.
 */
import { type Text, texts } from '../texts'

const cities: Record<string, Text> = {
  'Africa/Lagos': texts('Lagos', '拉各斯', 'Lagos', 'لاغوس'),
  'America/Toronto': texts('Toronto', '多伦多', 'Toronto', 'تورونتو'),
  'Asia/Beirut': texts('Beirut', '贝鲁特', 'Beirut', 'بيروت'),
  'Asia/Kolkata': texts('Kolkata', '加尔各答', 'Kalkutta', 'كولكاتا'),
  'Asia/Manila': texts('Manila', '马尼拉', 'Manila', 'مانيلا'),
  'Asia/Seoul': texts('Seoul', '首尔', 'Seoul', 'سيول'),
  'Asia/Shanghai': texts('Shanghai', '上海', 'Shanghai', 'شنغهاي'),
  'Asia/Tokyo': texts('Tokyo', '东京', 'Tokio', 'طوكيو'),
  'Europe/Berlin': texts('Berlin', '柏林', 'Berlin', 'برلين'),
  'Europe/Lisbon': texts('Lisbon', '里斯本', 'Lissabon', 'لشبونة'),
  'Europe/Madrid': texts('Madrid', '马德里', 'Madrid', 'مدريد'),
  'Europe/Rome': texts('Rome', '罗马', 'Rom', 'روما'),
}

/** The city that a time zone is named after. */
export const cityOf = (timezone: string): Text | string =>
  cities[timezone] ?? timezone.split('/').at(-1)!.replaceAll('_', ' ')
