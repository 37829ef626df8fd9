import type { Component } from 'vue'
import type { ModalName } from '@/store/modal_manager'
import { lazy } from '@/utils/lazy'

/** The popup behind each name, fetched when it is first needed. What has no popup here never keeps the others waiting. */
export const popups: Partial<Record<ModalName, Component>> = {
  tutorialModal: lazy(() => import('./TutorialModal.vue')),
  importantNotice: lazy(() => import('./ImportantNotice.vue')),
  qsnian: lazy(() => import('./Qsnian.vue')),
}
