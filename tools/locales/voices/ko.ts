import type { Voice } from '../voice'

export const voice: Voice = {
  manner: [
    'Closes with 합니다, asks with 해 주세요, never says 당신.',
    'No particle that depends on the last letter of a value: 은/는, 을/를.',
    'The chart and its points are 인리; a QOVA musician is a 코바 musician.',
  ],
  terms: {},
  settled: {
    'credits.insufficient': '크레딧이 부족합니다. 사용 가능: {available}, 필요: {required}.',
  },
}
