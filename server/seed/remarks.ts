/** Texts of comments. */
export const remarks = [
  'Played this three times before I took my coat off.',
  'The last line of the chorus. How dare you.',
  'My grandmother asked who is singing. I said, a friend.',
  'This is exactly what the 6 a.m. bus sounds like.',
  'Could you make one for people who are bad at leaving?',
  'I don’t speak the language and I still cried at the right place.',
  'The second verse is the whole story.',
  'Saving this for the first warm evening.',
  'Who taught you to write like this?',
  'The bass walks in like it pays rent here.',
  'Sent it to my brother. He called for the first time since May.',
  'Short, and nothing missing.',
  '前奏一响，我就把手机放下了。',
  '最后一句，写给我的吧。',
  'サビの前の息づかいが好き。',
  'Escuchada con los pies en el agua. Recomiendo.',
  'La chanson la plus douce de la semaine.',
  'Ich habe die Haltestelle verpasst. Danke dafür.',
  '새벽에 들으면 큰일 나는 노래.',
  'كلمات تشبه بيتنا القديم.',
  'पहली लाइन पर ही घर याद आ गया।',
  'A remix with more rain, please.',
]

export const replies = [
  'That made my day. Thank you.',
  'It was a true story, mostly.',
  'Next one is for you, then.',
  'Tell your grandmother I said hello.',
  'Working on it!',
]
