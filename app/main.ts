import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './App.vue'
import { router } from './navigation'
import './styles/main.css'

createApp(App).use(createPinia()).use(router).mount('#app')
