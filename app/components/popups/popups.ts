import type { Component } from 'vue'
import type { ModalName } from '@/store/modal_manager'
import { lazy } from '@/utils/lazy'

/** The popup behind each name, fetched when it is first needed. What has no popup here never keeps the others waiting. */
export const popups: Partial<Record<ModalName, Component>> = {
  tutorialModal: lazy(() => import('./TutorialModal.vue')),
  newbieJoinGroup: lazy(() => import('./NewbieJoinGroup.vue')),
  joinFamily: lazy(() => import('./JoinFamily.vue')),
  inviteFamilyNotice: lazy(() => import('./InviteFamilyNotice.vue')),
  importantNotice: lazy(() => import('./ImportantNotice.vue')),
  qsnian: lazy(() => import('./Qsnian.vue')),
  levelUpgrade: lazy(() => import('./LevelUpgrade.vue')),
  medal: lazy(() => import('./ReceiveMedal.vue')),
  speakingNorms: lazy(() => import('./SpeakingNorms.vue')),
  winningPrizes: lazy(() => import('./WinningPrizes.vue')),
  registrationSuccess: lazy(() => import('./RegistrationSuccess.vue')),
  prizeMoneyCompetition: lazy(() => import('./PrizeMoneyCompetition.vue')),
  gloryBattlePass: lazy(() => import('./GloryBattlePass.vue')),
  initialTopUp: lazy(() => import('./InitialTopUp.vue')),
  groupoid: lazy(() => import('./Groupoid.vue')),
  signInReward: lazy(() => import('./SignInReward.vue')),
}

/** These finish what they have begun, whatever else comes up. */
export const pinned: ReadonlySet<ModalName> = new Set(['medal', 'winningPrizes'])
