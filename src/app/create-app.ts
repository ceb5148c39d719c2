/*
 * Creates the Vue app with Pinia installed, without mounting it, and imports its global styles.
 */
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './App.vue'
import './styles/variables.css'
import './styles/figures.css'
import './styles/base.css'
import './styles/elements.css'

export const app = createApp(App).use(createPinia())
