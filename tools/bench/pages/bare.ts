/** The least that a Vue page with a field can be: what the app's start is compared with. */
import { createApp, h, ref } from 'vue'

const text = ref('')

createApp(() =>
  h('main', [
    h('h1', 'A bare page'),
    h('textarea', {
      value: text.value,
      onInput: (event: Event) => (text.value = (event.target as HTMLTextAreaElement).value),
    }),
    h('button', { disabled: text.value === '' }, 'Send'),
  ]),
).mount('#app')
