/** The smallest Vue page with a field, to compare the app's start with. */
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
