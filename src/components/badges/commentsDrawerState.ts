/** True while the comments are open. They have their own celebrations, so others wait. */
import { ref } from 'vue'

export const isCommentsDrawerOpen = ref(false)
