// @vitest-environment jsdom
import { expect, it, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { useAuth } from '@/composables/useAuth'
import { mountPage } from '@/runtime/testing'
import { authService } from '@/services/authService'
import ProfileFieldEditor from './ProfileFieldEditor.vue'

async function openBio() {
  const page = await mountPage({
    // The `value` passed in never changes, not even after a save. Whenever "Old words" appears,
    // the draft is therefore gone.
    setup: () => () =>
      h(ProfileFieldEditor, { field: 'signature', value: 'Old words', idRule: { days: 90 } }),
  })
  const field = page.element.querySelector('textarea')!
  return { page, field, form: page.element.querySelector('form')! }
}
async function write(text: string) {
  const { page, field } = await openBio()
  field.value = text
  // Setting `value` from code fires no event, so the editor learns of the text only through this
  // one.
  field.dispatchEvent(new Event('input'))
  await nextTick()
  // Closes the page without saving, which is the moment the draft has to survive.
  page.unload()
}

it('keeps an unfinished bio until it is saved or the user logs out', async () => {
  await write('Half a sen')
  const { page, field, form } = await openBio()
  expect(field.value).toBe('Half a sen')
  const update = vi.spyOn(authService, 'updateProfile')
  update.mockResolvedValue({ status: 20000, data: {} } as never)
  form.dispatchEvent(new Event('submit'))
  await vi.waitFor(() => expect(update).toHaveBeenCalledWith({ signature: 'Half a sen' }))
  // Lets the code after the server's answer run before the page closes.
  await nextTick()
  page.unload()
  expect((await openBio()).field.value).toBe('Old words')

  await write('Mine alone')
  // No editor has unsaved work open for this text any more, so the draft must be cleared by the
  // listener in `bioDraft` and not by a closing page.
  useAuth().logout()
  expect((await openBio()).field.value).toBe('Old words')
})
