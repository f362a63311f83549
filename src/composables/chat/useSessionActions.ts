/** The actions of a long press on a conversation: pin, rename, delete. */
import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { registerBottomNavOverlay } from '../navigation/bottomNavOverlay'
import {
  type ChatSessionSummary,
  deleteHistorySession,
  renameSession,
  togglePinSession,
} from './sessionList'

/** Time in ms for the sheet to close before the dialog opens. */
const SHEET_CLOSES_MS = 220

export interface SheetAnchor {
  top: number
  left: number
  width: number
  height: number
}

const tell = (key: PlainMessageKey, duration = 2000) => showToast(translate(key), { duration })

export function useSessionActions() {
  const actionSheetVisible = ref(false)
  const actionSheetItem = shallowRef<ChatSessionSummary | null>(null)
  const actionSheetAnchor = shallowRef<SheetAnchor | null>(null)
  const renameModalVisible = ref(false)
  // True between the sheet and the rename dialog, so that the overlay also covers the 220 ms in
  // which neither is visible.
  const isRenamePending = ref(false)
  const deletingItem = shallowRef<ChatSessionSummary | null>(null)
  const isAnyModalOpen = computed(
    () =>
      actionSheetVisible.value ||
      renameModalVisible.value ||
      isRenamePending.value ||
      deletingItem.value !== null,
  )

  // Ends the overlay registration that is held now. At most one is held at a time.
  let release: (() => void) | undefined
  // With the sync flush this runs at every change, not once per tick. When the sheet hands over to
  // the rename dialog, the state turns false and then true in one go, so the overlay is released
  // and registered again before anything is drawn.
  watch(
    isAnyModalOpen,
    (isOpen) => {
      release?.()
      release = isOpen ? registerBottomNavOverlay() : undefined
    },
    { flush: 'sync' },
  )
  let timer: ReturnType<typeof setTimeout> | undefined
  // Leaving within the 220 ms stops the dialog from opening, and an overlay that is still
  // registered is given back.
  onScopeDispose(() => {
    clearTimeout(timer)
    release?.()
  })

  function openActionSheet(item: ChatSessionSummary, anchor: SheetAnchor | null = null): void {
    actionSheetAnchor.value = anchor
    actionSheetItem.value = item
    actionSheetVisible.value = true
  }
  // Leaves `actionSheetItem` set, as the rename dialog and the delete question still need it after
  // the sheet has closed.
  const closeActionSheet = () => void (actionSheetVisible.value = false)

  async function handlePin(): Promise<void> {
    const item = actionSheetItem.value
    closeActionSheet()
    // Only an exact `false` is reported as a failure. Any other result ends without a toast.
    if (item && (await togglePinSession(item.id)) === false) {
      tell('song.player.operation_failed_try_again_later')
    }
  }

  function handleRename(): void {
    closeActionSheet()
    isRenamePending.value = true
    timer = setTimeout(() => {
      isRenamePending.value = false
      renameModalVisible.value = true
    }, SHEET_CLOSES_MS)
  }
  const closeRenameModal = () => void (renameModalVisible.value = false)

  async function handleRenameConfirm(title: string): Promise<void> {
    // Read before the request, so a long press on another conversation in the meantime can't
    // change which one is renamed. The dialog closes without waiting for the server.
    const item = actionSheetItem.value
    closeRenameModal()
    if (item && (await renameSession(item.id, title)) === false) {
      tell('ui.session_actions.rename_failed_please_try_again_later')
    }
  }

  // Keeps the conversation in its own ref, so the question stays about it even if the sheet is
  // opened for another one.
  const handleDeleteFromSheet = () => void (deletingItem.value = actionSheetItem.value)
  const cancelDelete = () => void (deletingItem.value = null)

  async function confirmDelete(): Promise<void> {
    // Taken before `cancelDelete` clears the ref. Closing the question first also means that a
    // second tap finds no item and returns.
    const item = deletingItem.value
    cancelDelete()
    if (!item) return
    const isDeleted = await deleteHistorySession(item.id)
    // A truthy result and `false` each get their toast, and anything else stays silent.
    if (isDeleted) tell('chat.result.deleted', 1600)
    else if (isDeleted === false)
      tell('profile.voice_manager.deletion_failed_please_try_again_later')
  }

  return {
    actionSheetVisible,
    actionSheetItem,
    actionSheetAnchor,
    renameModalVisible,
    deletingItem,
    isAnyModalOpen,
    openActionSheet,
    closeActionSheet,
    handlePin,
    handleRename,
    handleRenameConfirm,
    closeRenameModal,
    handleDeleteFromSheet,
    cancelDelete,
    confirmDelete,
  }
}
