/**
 * The identity form. Its data exists only here and in one request: it is cleared after a success, when the
 * form closes and when the user signs out.
 */
import { reactive } from 'vue'
import { useIdentity, warnOfPapers } from '@/composables/evidence/useIdentity'
import { renewSession } from '@/composables/renewSession'
import { onLogout } from '@/composables/useAuth'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { failureText } from '@/services/base/refusal'
import type { DocumentType, RealNameVerification } from '@/services/evidenceRecords'
import {
  documentTypes,
  findFlaw,
  type IdentityField,
  type IdentityFrame,
  type TypedPapers,
} from './documentRules'

const nothing: TypedPapers = { type: 'id_card', realName: '', number: '', documentName: '' }

export function useIdentityForm(options: {
  frame: IdentityFrame
  /** True while a certificate is being made: then nothing may change. */
  isLocked(): boolean
  done: PlainMessageKey
  failed: PlainMessageKey
  onDone(): void
}) {
  const typed = reactive({ ...nothing })
  const form = reactive({
    typed,
    isBusy: false,
    wrong: {} as Partial<Record<IdentityField, string>>,
  })
  /** The data with which the form was opened. */
  let filled = { ...nothing }
  /** The entries for other kinds of documents. They return when the user switches back. */
  let left: Partial<Record<DocumentType, Pick<TypedPapers, 'realName' | 'number'>>> = {}

  function fill(papers: Partial<TypedPapers> = {}): void {
    filled = { ...nothing, ...papers }
    left = {}
    form.wrong = {}
    Object.assign(typed, filled)
  }

  const isTouched = (): boolean =>
    typed.type !== filled.type ||
    typed.realName !== filled.realName ||
    typed.number !== filled.number ||
    typed.documentName !== filled.documentName

  function chooseType(index: number): void {
    const type = documentTypes[index]
    if (!type || type === typed.type || options.isLocked() || form.isBusy) return
    left[typed.type] = { realName: typed.realName, number: typed.number }
    form.wrong = {}
    Object.assign(typed, { type, realName: '', number: '', ...left[type] })
  }

  function complain(text: string, field?: IdentityField): void {
    form.wrong = field ? { [field]: text } : {}
    showToast(text)
  }

  async function submit(): Promise<void> {
    if (form.isBusy) return
    if (options.isLocked()) {
      return complain(translate('song_extra.verification_modal.change_blocked_while_generating'))
    }
    const flaw = findFlaw(typed, options.frame)
    if (flaw) return complain(translate(flaw.key), flaw.field)
    form.isBusy = true
    form.wrong = {}
    try {
      const isVerified = await useIdentity().submit({
        realName: typed.realName.trim(),
        documentNumber: typed.number.trim(),
        documentType: typed.type,
        documentName: typed.documentName,
      })
      if (!isVerified) return complain(translate(options.failed), 'number')
      fill()
      showToast(translate(options.done), { icon: 'success' })
      options.onDone()
    } catch (failure) {
      warnOfPapers('not verified', failure)
      if (!renewSession(failure)) complain(failureText(failure, options.failed), 'number')
    } finally {
      form.isBusy = false
    }
  }

  onLogout(() => fill())

  return { form, fill, isTouched, chooseType, submit }
}

/** Returns the form's content for a saved identity, whose number is masked. */
export const papersOf = (record?: RealNameVerification): Partial<TypedPapers> =>
  record
    ? {
        type: record.document_type,
        realName: record.is_verified ? record.real_name : '',
        number: record.is_verified ? record.id_card_masked : '',
        documentName: record.document_name,
      }
    : {}
