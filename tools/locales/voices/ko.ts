/*
 * Holds the Korean voice: style advice, terms for notes and hints, and one message with a fixed
 * text.
 */
import type { Voice } from '../voice'

/**
 * Particles attached to a noun do not hinder the search: "작품을" still contains "작품". "증명" also
 * matches within "창작 증명"; the longer form is there for the translator, who sees the whole list in
 * the notes.
 */
export const voice: Voice = {
  manner: [
    'Closes with 합니다, asks with 해 주세요, never says 당신.',
    'No particle that depends on the last letter of a value: 은/는, 을/를.',
    'The chart and its points are 인리; a QOVA musician is a 코바 musician.',
    'Buttons and states are nouns: 저장, 저장됨; work under way is "저장 중…".',
    'A failure: "저장하지 못했습니다. 다시 시도해 주세요." Another user is 이 사용자 or nobody.',
    'Pieces of a sentence avoid particles at their seams.',
  ],
  terms: {
    proof: ['창작 증명', '증명'],
    credits: ['크레딧'],
    waves: ['인리'],
    badge: ['배지'],
    teenMode: ['청소년 모드'],
    coverPicture: ['커버', '표지'],
    coverSong: ['커버곡'],
    work: ['작품'],
    album: ['앨범'],
    playlist: ['플레이리스트'],
    library: ['자료', '보관함'],
    voice: ['목소리', '보컬', '음색', '음성'],
    stem: ['스템'],
  },
  settled: {
    'credits.insufficient': '크레딧이 부족합니다. 사용 가능: {available}, 필요: {required}.',
  },
}
