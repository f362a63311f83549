/** The error of a sign-in form, shown at the field that can solve it. */
import { ref } from 'vue'
import type { Refusal } from '@/services/base/refusal'

type FormField = 'account' | 'code' | 'password'

const fieldsByKey: Record<string, FormField> = {
  INVALID_PHONE: 'account',
  PHONE_COUNTRY_UNSUPPORTED: 'account',
  PHONE_REGISTERED: 'account',
  EMAIL_NOT_FOUND: 'account',
  INVALID_PHONE_CODE: 'code',
  PHONE_RATE_LIMITED: 'code',
  CODE_LOCKED: 'code',
  INVALID_PASSWORD: 'password',
}

export type FormErrors = ReturnType<typeof useFormError>

export function useFormError() {
  const error = ref<{ field: FormField; text: string }>()
  return {
    errorAt: (field: FormField) => (error.value?.field === field ? error.value.text : undefined),
    clearError: () => (error.value = undefined),
    showError(field: FormField, text: string) {
      error.value = { field, text }
    },
    /** `field` is used for refusals that belong to no particular field. */
    showRefusal({ errorKey }: Refusal, field: FormField, text: string) {
      error.value = { field: fieldsByKey[errorKey] ?? field, text }
    },
  }
}
