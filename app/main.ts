import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './App.vue'
import { router } from './navigation'
import { storage } from './platform/storage'
import { socket } from './socket'
import './start/first'
import './start/pictures'
import './styles/main.css'
import { lazy } from './utils/lazy'

declare module 'vue' {
  interface GlobalComponents {
    ImageLoad: (typeof import('./components/kit/ImageLoad.vue'))['default']
  }
}

const app = createApp(App)
  .use(createPinia())
  .use(router)
  .component('ImageLoad', lazy(() => import('./components/kit/ImageLoad.vue')))

// Until the first page is here, the picture in the document stands for the app and can offer another try.
try {
  await router.isReady()
  app.mount('#app')
  if (storage.get('uid')) socket.open()
} catch {
  document.body.classList.add('failed')
}
