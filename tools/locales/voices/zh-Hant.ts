import type { Voice } from '../voice'

export const voice: Voice = {
  manner: ['As in zh-Hans, in the words of Taiwan, with 「」.'],
  terms: {},
  settled: {},
}
