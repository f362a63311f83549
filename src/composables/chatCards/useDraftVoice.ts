/** The voice that sings a draft: one of the user's own, or an automatic one. */
import { computed, ref, watch } from 'vue'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { navigateTo } from '@/runtime/navigation'
import type { UserVoice } from '@/services/userVoicesApi'
import type { LyricsDraft } from '@/utils/chat/types'
import { asRecord } from '@/utils/serverFields'
import { isVoicePreviewable, resolveVoicePreviewSource } from '@/utils/voicePreview'
import { tellAgent } from '../creationSource/draftChecks'
import { useAudioPreview } from '../player/useAudioPreview'
import { choicesOf, keepChoices } from './draftChoices'
import type { useDraftSource } from './useDraftSource'

const SAMPLE = 'draft-voice:'

const idOf = (voice: UserVoice) => Number(voice.id) || 0

/** `offered`: undefined while the voices are not known yet, null when the user can't have any. */
export function useDraftVoice(
  draft: () => LyricsDraft,
  offered: () => UserVoice[] | null | undefined,
  { controls, isWritten, accepted, generatedTask }: ReturnType<typeof useDraftSource>,
) {
  const sample = useAudioPreview()
  /** Voices that the user created or picked in the voice manager meanwhile, newest first. */
  const added = ref<UserVoice[]>([])

  const voices = computed(() => {
    const byId = new Map<number, UserVoice>()
    for (const voice of [...added.value, ...(offered() ?? [])]) {
      const id = idOf(voice)
      if (id && !byId.has(id)) byId.set(id, voice)
    }
    return [...byId.values()]
  })
  const selected = computed(() =>
    voices.value.find((voice) => idOf(voice) === Number(draft().voice_id)),
  )

  /** If no voice has this id, e.g. for 0, the server chooses one. */
  function choose(id: number): void {
    stopSample()
    const voice = voices.value.find((voice) => idOf(voice) === id)
    const record = draft()
    if (voice) Object.assign(record, { voice_id: id, voice_name: voice.name ?? '' })
    else {
      delete record.voice_id
      delete record.voice_name
    }
    const { voice_id, voice_name } = record
    keepChoices(controls.sessionId, { voice: { voice_id, voice_name } })
    if (!generatedTask.value) tellAgent(controls.sessionId, record)
  }

  /** Adds and chooses a voice that the user has just created, or picked in the voice manager. */
  function add(voice: UserVoice): void {
    const id = idOf(voice)
    if (!id) return
    added.value = [voice, ...added.value.filter((other) => idOf(other) !== id)]
    choose(id)
    const name = voice.name || translate('song.voice')
    showToast(translate('chat.draft.selected_reference', { value1: name }), { duration: 1600 })
  }

  /** Opens the voice manager; with `isNew`, on its "create" view. */
  function openManager(isNew = false): void {
    stopSample()
    const view = isNew ? 'view=create&' : ''
    const url = `/pages/profile/voice-manager?${view}returnMode=select`
    const events = { voiceSelected: (voice: unknown) => add(asRecord(voice) as UserVoice) }
    navigateTo(url, { events }).catch((error) => console.warn('[Draft] no voices to open', error))
  }

  // Sets the voice of a draft without one: that of its last order, or else the user's last choice in this
  // conversation.
  watch(
    [draft, isWritten],
    ([record, isWhole]) => {
      if (!isWhole || record.voice_id !== undefined) return
      const { voice_id, voice_name } =
        accepted.value?.document ?? choicesOf(controls.sessionId).voice ?? {}
      if (voice_id) Object.assign(record, { voice_id, voice_name })
    },
    { immediate: true },
  )
  watch(
    [offered, isWritten],
    ([known, isWhole]) => {
      if (known === undefined || !isWhole) return
      const ids = new Set(known?.map(idOf))
      added.value = known ? added.value.filter((voice) => !ids.has(idOf(voice))) : []
      if (!draft().voice_id || selected.value) return
      choose(0)
      showToast(translate('chat.draft.unavailable_voice_fallback'), { duration: 2000 })
    },
    { deep: true, immediate: true },
  )

  function stopSample(): void {
    if (sample.activeKey.value.startsWith(SAMPLE)) sample.stop()
  }

  function playSample(voice: UserVoice): void {
    if (!isVoicePreviewable(voice)) return
    sample.toggle({
      key: `${SAMPLE}${idOf(voice)}`,
      ...resolveVoicePreviewSource(voice),
      errorMessage: translate('chat.draft.unable_play_voice_sample'),
      showErrorToast: true,
    })
  }

  const heardId = computed(() => Number(sample.activeKey.value.slice(SAMPLE.length)) || 0)
  const heardWhile = (...statuses: string[]) =>
    computed(() => (statuses.includes(sample.status.value) ? heardId.value : 0))

  return {
    voices,
    selected,
    choose,
    add,
    openManager,
    playSample,
    stopSample,
    /** Id of the voice whose sample is playing; 0 if there is none. */
    playingId: heardWhile('playing'),
    loadingId: heardWhile('loading', 'seeking'),
  }
}
