/**
 * Shows the widgets alone, without the app: `/src/pages/gallery/` on the development server.
 * `?dir=rtl&text=130` tries the other reading direction and large text.
 */
import { createApp } from 'vue'
import '@/styles/tokens.css'
import '@/styles/base.css'
import Gallery from './index.vue'

const { documentElement: root, baseURI } = globalThis.document
const wishes = new URL(baseURI).searchParams
root.dir = wishes.get('dir') ?? 'ltr'
root.style.fontSize = `${wishes.get('text') ?? 100}%`

createApp(Gallery).mount('#app')
