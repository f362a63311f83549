/*
 * Holds the voice for Traditional Chinese as plain data: rules of style in prose, the accepted
 * words for each concept, and a pattern for marks that the style rules out.
 */
import type { Voice } from '../voice'

/**
 * `never` catches a half-width mark right after a Han character, or a comma, semicolon or question
 * mark right before one. So "OK,好" matches, but "OK:好" doesn't.
 */
export const voice: Voice = {
  manner: [
    'Speaks as people in Taiwan do: 登入, 影片, 連結, 儲存, 追蹤, 按讚, 點數, 儲值.',
    'Says 你 where people create, chat and discover, 您 about account, privacy and payment; another user is 對方.',
    'Full-width marks; labels, buttons, titles, hints and most notices close without one.',
    'Requests open with 請. A failure names itself, then the way out: "封面上傳失敗，請再試一次".',
    '「」 around titles of songs, names of screens and of agreements; never 《》 or “”.',
    'Light notices may take 哦, 啦 or 吧 and close with "~".',
  ],
  terms: {
    proof: ['存證', '證書'],
    credits: ['點'],
    waves: ['音粒'],
    badge: ['徽章'],
    teenMode: ['青少年模式'],
    coverPicture: ['封面'],
    coverSong: ['翻唱'],
    work: ['作品'],
    album: ['專輯', '相簿', '合輯'],
    playlist: ['歌單'],
    library: ['素材', '收藏', '相簿'],
    voice: ['音色', '聲音', '人聲', '語音', '嗓'],
    stem: ['分軌', '音軌'],
  },
  settled: {},
  never: /\p{sc=Han}[,;:?!]|[,;?]\p{sc=Han}|[《》“”]/u,
}
