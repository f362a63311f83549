/** What the user decides about the film: one change at a time, each told to the server at once. */
import { ref } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { tellFailure } from '@/composables/useAction'
import { translate } from '@/locales/translate'
import { ApiError } from '@/services/base/apiError'
import { unwrap } from '@/services/base/unwrap'
import { updateVideoProject } from '@/services/videoAgent'
import type { VideoProjectChanges } from '@/services/videoAgentRecords'
import type { DirectorState } from './directorState'

export type ProjectChanges = Omit<VideoProjectChanges, 'expected_revision'> & {
  /** Of what the director waits for, when this is it. */
  request_id?: string
}

export type ProjectEditor = ReturnType<typeof createProjectEditor>

export function createProjectEditor(
  { project, adopt, hold, isSelecting }: DirectorState,
  refresh: () => Promise<unknown>,
) {
  const selectionError = ref('')

  function tell(text: string, failure: unknown): void {
    selectionError.value = text
    renewSession(failure)
  }

  /** Fails also when the answer is older than what is known by now. */
  async function saveProjectChange(changes: ProjectChanges): Promise<void> {
    const open = project.value
    if (!open) return
    const isCurrent = hold()
    const fields = { ...changes, expected_revision: open.current_revision }
    const answer = unwrap(await updateVideoProject(open.project_id, fields))
    if (!isCurrent() || !adopt(answer)) {
      throw new ApiError(translate('video_agent.director.reconfirm_selection'))
    }
  }

  return {
    selectionError,
    saveProjectChange,
    /** Resolves with whether it was done; a failure is shown. */
    async select(work: () => Promise<unknown>): Promise<boolean> {
      if (isSelecting.value) return false
      isSelecting.value = true
      selectionError.value = ''
      try {
        await work()
        return true
      } catch (error) {
        tellFailure(error, 'video_agent.director.selection_save_failed', tell)
        void refresh() // somebody else may have changed the film
        return false
      } finally {
        isSelecting.value = false
      }
    },
  }
}
