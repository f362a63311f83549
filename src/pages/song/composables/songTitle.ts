/** Names the page after the song that is playing. */
import { computed, watch } from 'vue'
import { useConfig } from '@/composables/useConfig'
import { usePlayer } from '@/composables/player/usePlayer'
import { translate } from '@/locales/translate'
import { onPageShow, usePage } from '@/runtime/lifecycle'
import { setPageTitle } from '@/runtime/navigation'

export function useSongTitle(): void {
  const { currentSong } = usePlayer()
  const { isSocialFeaturesDisabled } = useConfig()
  const { isVisible } = usePage()

  const title = computed(() => {
    const { title, creator } = currentSong.value ?? {}
    if (!title || isSocialFeaturesDisabled.value) return title
    return `${title} - ${creator?.nickname || translate('song.detail.unknown')}`
  })
  const show = () => title.value && isVisible.value && setPageTitle(title.value)
  watch(title, show)
  // the page gets its usual title back each time it appears
  onPageShow(show)
}
