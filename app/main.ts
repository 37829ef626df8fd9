import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './App.vue'
import { whenReached } from './connection'
import { begin } from './navigation'
import { storage } from './platform/storage'
import { socket } from './socket'
import { firstPage } from './start/first'
import './start/pictures'
import './start/taps'
import './styles/main.css'
import { lazy } from './utils/lazy'
import { pause } from './utils/time'

declare module 'vue' {
  interface GlobalComponents {
    ImageLoad: (typeof import('./components/kit/ImageLoad.vue'))['default']
  }
}

const app = createApp(App)
  .use(createPinia())
  .component(
    'ImageLoad',
    lazy(() => import('./components/kit/ImageLoad.vue')),
  )

/** Styles that got lost are asked for again; a page without them would jump under the player's finger. */
const isStyled = () =>
  [...document.querySelectorAll<HTMLLinkElement>('body > link[rel=stylesheet]')].every(
    ({ sheet, media }) => sheet?.cssRules.length && media !== 'print',
  )

// Until the first page is here, the picture in the document stands for the app, and begins anew once there is a network.
try {
  await begin(firstPage(location.href))
  while (!isStyled()) await pause(8)
  app.mount('#app')
  if (storage.get('uid')) void pause(0).then(socket.open)
} catch {
  document.body.classList.add('failed')
  void pause(3000)
    .then(whenReached)
    .then(() => location.reload())
}
