import { readonly, ref, type Ref } from 'vue'
import { listShareServices } from '@/runtime/share'
import { isGooglePlayBuild } from '@/utils/systemInfo'

/** True once the phone has answered that it can share to WeChat. */
export function useWeixinSharing(): Readonly<Ref<boolean>> {
  const isAvailable = ref(false)
  if (isGooglePlayBuild()) return isAvailable
  listShareServices().then(
    (services) => (isAvailable.value = services.some(({ installed }) => installed)),
    (error: unknown) => console.warn('[Share] the phone named no other apps', error),
  )
  return readonly(isAvailable)
}
