/** While people write to each other, no other celebration comes between: the drawer has its own. */
import { ref } from 'vue'

export const isCommentsDrawerOpen = ref(false)
