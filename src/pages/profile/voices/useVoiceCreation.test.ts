// @vitest-environment jsdom
import { expect, it, vi } from 'vitest'
import { useAudioPreview } from '@/composables/player/useAudioPreview'
import { type Plugins, replacePlugin } from '@/native'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { userVoicesApi } from '@/services/userVoicesApi'
import { useVoiceAccess } from './useVoiceAccess'
import { useVoiceCreation, type VoiceCreationState } from './useVoiceCreation'

it('opens one file chooser for two taps while it waits for the server', async () => {
  resetRuntime()
  // Replaced by the promise's own resolver on the next line, so that the test decides when the
  // server answers.
  let answer = (_value: Awaited<ReturnType<typeof userVoicesApi.options>>) => {}
  vi.spyOn(userVoicesApi, 'options').mockReturnValue(new Promise((resolve) => (answer = resolve)))
  const chooseFileFromModule = vi.fn(async () => ({ path: '', name: '', size: 0 }))
  const chooser: Partial<Plugins['srFileChoose']> = { chooseFileFromModule }
  const putBack = replacePlugin('srFileChoose', chooser as Plugins['srFileChoose'])
  let creation!: VoiceCreationState
  // The composables register watchers and clean-up with the current scope, so they are created
  // within a mounted page.
  const page = await mountPage({
    setup() {
      const outcome = { created() {}, refused() {} }
      creation = useVoiceCreation(useVoiceAccess(), useAudioPreview(), outcome)
      return () => null
    },
  })

  // Both taps happen before the answer, so the second meets a check that is still running.
  const taps = [creation.pickFile(), creation.pickFile()]
  answer({ status: 20000, data: { enabled: true } })
  await Promise.all(taps)
  expect(chooseFileFromModule).toHaveBeenCalledOnce()
  // A tap after the first has finished opens the chooser again, which shows that the block is
  // lifted. The access is already known by then, so no further answer is needed.
  await creation.pickFile()
  expect(chooseFileFromModule).toHaveBeenCalledTimes(2)
  page.unload()
  putBack()
})

it('succeeds if the server accepts a voice without returning its record', async () => {
  resetRuntime()
  const options = { enabled: true, commerce: { can_submit: true, payable_credit_cost: 0 } }
  vi.spyOn(userVoicesApi, 'options').mockResolvedValue({ status: 20000, data: options })
  // Accepted, but with no record, so `finish` has no voice to pass on.
  vi.spyOn(userVoicesApi, 'create').mockResolvedValue({ status: 20000, data: null! })
  const [created, refused] = [vi.fn(), vi.fn()]
  let creation!: VoiceCreationState
  const page = await mountPage({
    setup() {
      creation = useVoiceCreation(useVoiceAccess(), useAudioPreview(), { created, refused })
      return () => null
    },
  })
  // The source starts as "record", and `canSubmit` looks only at the chosen source.
  creation.source.value = 'song'
  // The stated 60 seconds make a probe unnecessary, so the clip is set before this call returns.
  // The title supplies the name, and `submit` can follow at once.
  creation.selectSong({ id: 7, title: 'Tin Roof', audio_url: '/a.mp3', duration_seconds: 60 })
  await creation.submit()
  expect(refused).not.toHaveBeenCalled()
  expect(created).toHaveBeenCalledExactlyOnceWith(undefined)
  page.unload()
})
