/** The payment methods for a proof: the server's offer, the user's choice, and the limits of this build. */
import { ref, shallowRef } from 'vue'
import { filterPaymentOptions, mapPaymentMethodForChannel } from '@/services/payments/channels'
import type { PaymentMethod } from '@/services/payments/methods'
import type { PaymentOptions } from '@/services/payments/types'
import { detectAppPlatform } from '@/utils/systemInfo'

/**
 * Folds the value 'app' into 'other', so that callers handle three cases.
 */
export function getClientPlatform(): 'ios' | 'android' | 'other' {
  const platform = detectAppPlatform()
  return platform === 'app' ? 'other' : platform
}

/** `preferred` comes first and is chosen, wherever the server offers it. */
export function usePaymentOptions(platform = getClientPlatform, preferred?: string) {
  const paymentMethods = shallowRef<PaymentOptions['methods']>([])
  const selectedPaymentMethod = ref('')
  // Tells a choice of the user from a preset one. New options keep the user's choice while it is
  // still offered, but replace a preset one.
  let isUsersChoice = false

  const defaultPaymentMethodForPlatform = (): PaymentMethod =>
    platform() === 'ios' ? 'apple' : mapPaymentMethodForChannel('wechat')

  function applyPaymentOptions(options?: PaymentOptions): void {
    const { methods, default: usual } = filterPaymentOptions(options)
    const offers = (wanted?: string) => methods.some(({ method }) => method === wanted)
    const isFirst = ({ method }: { method: string }) => method === preferred
    // The other methods keep their order. Without a `preferred` method nothing matches, and the
    // list stays as it was filtered.
    paymentMethods.value = [
      ...methods.filter(isFirst),
      ...methods.filter((other) => !isFirst(other)),
    ]
    if (isUsersChoice && offers(selectedPaymentMethod.value)) return
    isUsersChoice = false
    // The first of the three that is offered wins: if `preferred` is missing from the offer but
    // `usual` is in it, `usual` is chosen. An empty offer fails all three and leaves the
    // platform's default.
    const candidate = [preferred, usual, methods[0]?.method].find((wanted) => offers(wanted))
    selectedPaymentMethod.value = candidate ?? defaultPaymentMethodForPlatform()
  }

  function handlePaymentMethodChange(method: string): void {
    // Stores the mapped name, because `applyPaymentOptions` compares the stored value with the
    // names of the filtered methods.
    selectedPaymentMethod.value = mapPaymentMethodForChannel(method)
    isUsersChoice = true
  }

  return {
    paymentMethods,
    selectedPaymentMethod,
    applyPaymentOptions,
    handlePaymentMethodChange,
    /** Returns the App Store on iPhones, whatever the server offers. */
    getSelectedPaymentMethod: (): PaymentMethod =>
      platform() === 'ios'
        ? 'apple'
        : mapPaymentMethodForChannel(
            selectedPaymentMethod.value || defaultPaymentMethodForPlatform(),
          ),
  }
}
