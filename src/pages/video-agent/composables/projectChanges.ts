/** Saves the user's choices for the film, one at a time. */
import { ref } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { tellFailure } from '@/composables/useAction'
import { translate } from '@/locales/translate'
import { ApiError } from '@/services/base/apiError'
import { surely } from '@/services/base/surely'
import { unwrap } from '@/services/base/unwrap'
import { getVideoAgentProject, updateVideoProject } from '@/services/videoAgent'
import type { VideoProjectChanges } from '@/services/videoAgentRecords'
import type { DirectorState } from './directorState'

export type ProjectChanges = Omit<VideoProjectChanges, 'expected_revision'> & {
  /** The director's request, if the change answers one. */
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

  /** Rejects also if the answer is older than the current project. */
  async function saveProjectChange(changes: ProjectChanges): Promise<void> {
    const open = project.value
    if (!open) return
    const isCurrent = hold()
    const fields = { ...changes, expected_revision: open.current_revision }
    const answer = await surely(
      `film ${open.project_id} ${JSON.stringify(fields)}`,
      () => updateVideoProject(open.project_id, fields),
      async () => {
        const now = unwrap(await getVideoAgentProject(open.project_id))
        return now.current_revision === open.current_revision + 1 ? now : undefined
      },
    )
    if (!isCurrent() || !adopt(answer)) {
      throw new ApiError(translate('video_agent.director.reconfirm_selection'))
    }
  }

  return {
    selectionError,
    saveProjectChange,
    /** Resolves with true on success. A failure is shown to the user. */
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
