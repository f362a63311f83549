/** The phone's screen: pages, the app's own layers above them, popups, and messages on top. */
import { defineComponent, h, type Component } from 'vue'
import { simulatedHeight } from '../keyboard'
import { stageLayers } from '../stage/layers'
import { drawnPages } from '../stack'
import { PageHost } from './PageHost'

export const Stage = defineComponent({
  name: 'AppStage',
  props: { rootOverlay: { type: Object as () => Component } },
  setup: (props) => () =>
    h('div', { id: 'stage' }, [
      h(
        'div',
        { id: 'stage-pages' },
        drawnPages.map((page) => h(PageHost, { key: page.handle.id, page })),
      ),
      h('div', { id: 'stage-above' }, props.rootOverlay && h(props.rootOverlay)),
      h('div', { id: 'stage-overlays' }),
      // Always there, because adding or removing it would lay out all layers again.
      h('div', { id: 'stage-keyboard', style: { blockSize: `${simulatedHeight.value}px` } }),
      h(
        'div',
        { id: 'stage-messages' },
        stageLayers.map(({ component, name, props }) => h(component, { key: name, ...props })),
      ),
    ]),
})
