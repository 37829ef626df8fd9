import { type Component, defineAsyncComponent } from 'vue'
import type { ModalName } from '@/store/modal_manager'

/** The popup behind each name, fetched when it is first needed. What has no popup here never keeps the others waiting. */
export const popups: Partial<Record<ModalName, Component>> = {
  tutorialModal: defineAsyncComponent(() => import('./TutorialModal.vue')),
  importantNotice: defineAsyncComponent(() => import('./ImportantNotice.vue')),
  qsnian: defineAsyncComponent(() => import('./Qsnian.vue')),
}
