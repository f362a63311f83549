/*
 * Holds the Japanese voice, made up of style advice and terms alone: with nothing settled and
 * neither never nor end, findVoiceFault accepts every message.
 */
import type { Voice } from '../voice'

/**
 * Stems match inside running text, so no blanks between words are needed. For voice, any one of 声,
 * ボイス or ボーカル is enough.
 */
export const voice: Voice = {
  manner: [
    'です and ます; never あなた, 私たち only in legal texts and where an AI speaks of its makers.',
    'Buttons are nouns or する-nouns: 「保存」「曲を作る」. Requests end in してください.',
    'A failure is 「…できませんでした」, then the way out: 「もう一度お試しください。」',
    '「」 and full-width marks; a blank around Latin words and around digits of a value.',
    'A short notice without a full stop in English has none here either.',
    'Another user is このユーザー or nobody at all.',
    'The weekly chart is QOVA チャート, its points are ポイント.',
  ],
  terms: {
    proof: ['証明'],
    credits: ['クレジット'],
    waves: ['ポイント'],
    badge: ['バッジ'],
    teenMode: ['未成年モード'],
    coverPicture: ['ジャケット'],
    coverSong: ['カバー'],
    work: ['作品'],
    album: ['アルバム'],
    playlist: ['プレイリスト'],
    library: ['ライブラリ', '素材'],
    voice: ['声', 'ボイス', 'ボーカル'],
    stem: ['トラック'],
  },
  settled: {},
}
