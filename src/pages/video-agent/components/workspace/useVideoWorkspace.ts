/**
 * The workspace of a film: its items and the open one. The user has to save or discard changed text before
 * opening anything else in it.
 */
import { computed, ref, shallowRef, type ShallowRef, watch } from 'vue'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { failureText } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import type { VideoProject } from '@/services/videoAgentRecords'
import {
  editVideoProject,
  getVideoWorkspace,
  type VideoWorkspace,
  type VideoWorkspaceField,
  type VideoWorkspaceItem,
  type VideoWorkspaceItemType,
} from '@/services/videoWorkspace'
import { latestOnly } from '@/utils/latestOnly'
import { randomText } from '@/utils/randomText'
import type { VideoEditTarget } from '../../records'

type Texts = Record<string, string>

const keyOf = ({ type, id }: VideoEditTarget | VideoWorkspaceItem) => `${type}:${id}`
const textsOf = (fields: VideoWorkspaceField[]): Texts =>
  Object.fromEntries(fields.map(({ key, value }) => [key, value]))

/** Replaces `project` after a saved edit. */
export function useVideoWorkspace(project: ShallowRef<VideoProject | null>) {
  const visible = ref(false)
  const workspace = shallowRef<VideoWorkspace>()
  const items = computed(() => workspace.value?.items ?? [])

  // `notice` stays until the user's next action, and `loadFailure` until a load succeeds.
  const notice = ref('')
  const loadFailure = ref('')
  const error = computed(() => notice.value || loadFailure.value)

  // Loading
  const loading = ref(false)
  const beginLoad = latestOnly()
  let newestLoad = Promise.resolve(false)

  /** Resolves after the newest load, with true if the workspace is up to date. */
  function load(): Promise<boolean> {
    const id = project.value?.project_id
    return id ? (newestLoad = fetchWorkspace(id)) : Promise.resolve(false)
  }

  async function fetchWorkspace(projectId: string): Promise<boolean> {
    const isLatest = beginLoad()
    loading.value = true
    let answer: VideoWorkspace | undefined
    let failure = ''
    try {
      answer = await getVideoWorkspace(projectId)
    } catch (cause) {
      failure = failureText(cause, 'video_agent.director.project_refresh_failed')
    }
    if (!isLatest()) return newestLoad
    loading.value = false
    loadFailure.value = failure
    if (!answer) return false
    workspace.value = answer
    if (!selected.value) select(firstOf(tab.value))
    return true
  }

  // Choosing
  const tab = ref<VideoWorkspaceItemType>('asset')
  const selectionKey = ref('')
  /** The item being edited. It stays open even if the film no longer has it. */
  const edited = shallowRef<VideoWorkspaceItem>()
  const find = (target: VideoEditTarget) =>
    items.value.find((item) => keyOf(item) === keyOf(target))
  const firstOf = (type: VideoWorkspaceItemType) => items.value.find((item) => item.type === type)
  const selected = computed(
    () => items.value.find((item) => keyOf(item) === selectionKey.value) ?? edited.value,
  )
  /** Tells `open` whether the user has opened something else while the workspace was loading. */
  const beginOpening = latestOnly()

  function select(item: VideoWorkspaceItem | undefined): void {
    selectionKey.value = item ? keyOf(item) : ''
    if (item) tab.value = item.type
  }

  /** Returns true, and shows the reason, if unsaved text prevents leaving. */
  function isHeld(reason: PlainMessageKey): boolean {
    if (dirty.value) notice.value = translate(reason)
    return dirty.value
  }

  async function open(target?: VideoEditTarget): Promise<void> {
    if (isHeld('video_agent.director.save_this_change')) return
    const isLatest = beginOpening()
    visible.value = true
    stopEditing()
    const before = selected.value
    const known = target && find(target)
    if (known) select(known) // shown at once, and updated below

    const isFresh = await load()
    if (!isLatest()) return
    const item = target ? find(target) : (firstOf('asset') ?? firstOf('shot') ?? items.value.at(0))
    if (item) {
      select(item)
      if (target?.edit) startEdit()
    } else if (target) {
      if (known) select(before)
      if (isFresh) notice.value = translate('video_agent.director.selection_outdated')
    }
  }

  function choose(item?: VideoWorkspaceItem): void {
    if (isHeld('video_agent.director.save_this_change')) return
    beginOpening()
    stopEditing()
    select(item)
  }

  function chooseTab(type: VideoWorkspaceItemType): void {
    if (isHeld('video_agent.director.save_or_cancel')) return
    tab.value = type
    choose(firstOf(type))
  }

  function close(): boolean {
    if (isHeld('video_agent.director.unsaved_changes')) return false
    beginOpening()
    visible.value = false
    return true
  }

  // Editing
  const editing = ref(false)
  const promptMode = ref(false)
  const baseline = ref<Texts>({})
  const draft = ref<Texts>({})
  const latestFields = ref<Texts>({})
  const conflicts = ref<string[]>([])
  let expectedRevision = 0
  const fieldsOf = (item?: VideoWorkspaceItem) =>
    (promptMode.value ? item?.prompt_fields : item?.fields) ?? []
  const fields = computed(() => fieldsOf(edited.value ?? selected.value))
  const changedKeys = () =>
    Object.keys(draft.value).filter((key) => draft.value[key] !== baseline.value[key])
  const dirty = computed(() => changedKeys().length > 0)

  const canEdit = (part: 'fields' | 'prompt_fields' = 'fields'): boolean =>
    Boolean(workspace.value?.editable && selected.value?.editable && selected.value[part].length)

  function startEdit(isPrompt = false): void {
    if (dirty.value || !canEdit(isPrompt ? 'prompt_fields' : 'fields')) return
    beginOpening()
    stopEditing()
    promptMode.value = isPrompt
    edited.value = selected.value
    baseline.value = textsOf(fields.value)
    draft.value = { ...baseline.value }
    expectedRevision = workspace.value?.revision ?? 0
    editing.value = true
  }

  function stopEditing(): void {
    editing.value = false
    promptMode.value = false
    edited.value = undefined
    draft.value = {}
    baseline.value = {}
    conflicts.value = []
    notice.value = ''
  }

  /** Does nothing while saving, as a sent edit can't be taken back. */
  const cancelEdit = () => void (saving.value || stopEditing())

  // Saving
  const saving = ref(false)
  /** The last edit with its id. A retry uses the same id, as the first try may have arrived. */
  let lastEdit = { content: '', requestId: '' }

  function requestIdOf(...content: unknown[]): string {
    const text = JSON.stringify(content)
    if (text !== lastEdit.content) {
      lastEdit = { content: text, requestId: `edit-${Date.now()}-${randomText(10)}` }
    }
    return lastEdit.requestId
  }

  /** With `force`, the user's texts overwrite those that somebody else has changed meanwhile. */
  async function save(force = false): Promise<{ requires_design?: boolean } | undefined> {
    const item = selected.value
    const projectId = project.value?.project_id
    if (!item || !projectId || saving.value || !dirty.value) return undefined
    if (conflicts.value.length > 0 && !force) return undefined

    const isSameProject = () => project.value?.project_id === projectId
    const changes = Object.fromEntries(changedKeys().map((key) => [key, draft.value[key]!]))
    saving.value = true
    notice.value = ''
    try {
      const answer = unwrap(
        await editVideoProject(projectId, {
          target_type: promptMode.value ? 'image_prompt' : item.type,
          target_id: item.id,
          expected_revision: expectedRevision,
          changes,
          request_id: requestIdOf(projectId, keyOf(item), promptMode.value, changes),
        }),
      )
      if (!isSameProject()) return undefined
      const { project: saved } = answer
      // The answer to a repeated edit may be older than the current project.
      if (saved && saved.current_revision >= project.value!.current_revision) project.value = saved
      lastEdit = { content: '', requestId: '' }
      stopEditing()
      await load()
      return answer.affected ?? {}
    } catch (failure) {
      if (isSameProject()) await explain(failure, item)
      return undefined
    } finally {
      saving.value = false
    }
  }

  /** Loads the newest version to find out whether somebody else has changed the item. */
  async function explain(failure: unknown, item: VideoWorkspaceItem): Promise<void> {
    await load()
    const revision = workspace.value?.revision ?? expectedRevision
    if (revision === expectedRevision) {
      notice.value = failureText(failure, 'video_agent.director.workspace_save_failed')
      return
    }
    expectedRevision = revision
    const latest = textsOf(fieldsOf(find(item)))
    latestFields.value = latest
    conflicts.value = changedKeys().filter(
      (key) =>
        key in latest && latest[key] !== baseline.value[key] && latest[key] !== draft.value[key],
    )
    notice.value = translate(
      !find(item)
        ? 'video_agent.director.selection_outdated'
        : conflicts.value.length > 0
          ? 'video_agent.director.edit_conflict'
          : 'video_agent.director.project_changed_draft_saved',
    )
  }

  // Following the project
  watch(
    () => project.value?.project_id,
    () => {
      beginLoad()
      beginOpening()
      newestLoad = Promise.resolve(false)
      loading.value = false
      loadFailure.value = ''
      workspace.value = undefined
      stopEditing()
      select(undefined)
      visible.value = false
    },
    { flush: 'sync' },
  )
  watch(
    () => {
      const { current_revision, status, generation_jobs = [] } = project.value ?? {}
      const jobs = generation_jobs.map((job) => [job.job_id, job.status])
      return JSON.stringify([current_revision, status, jobs])
    },
    () => void (visible.value && load()),
  )

  return {
    ...{ visible, loading, saving, editing, promptMode, workspace, selected, items, fields },
    ...{ draft, dirty, conflicts, latestFields, error, tab },
    ...{ load, open, choose, chooseTab, close, canEdit, startEdit, cancelEdit, save },
  }
}
