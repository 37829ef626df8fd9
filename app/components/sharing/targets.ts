/*
 * Builds the entries of a share sheet. Each builder takes a callback for the content; all but the
 * clipboard one may answer undefined where the phone lacks that way, and `only` drops those gaps.
 * The content is asked for on tap, so it is whatever holds at that moment.
 */
import type { Component } from 'vue'
import Timeline from '~icons/ph/aperture-fill'
import Copy from '~icons/ph/link-bold'
import More from '~icons/ph/share-network-fill'
import Qq from '~icons/ph/chat-circle-dots-fill'
import Wechat from '~icons/ph/wechat-logo-fill'
import { toast } from '@/components/kit/toast'
import { clipboard } from '@/platform/clipboard'
import { messengers, share, type Shared } from '@/platform/share'

/** Where something can be shared to. */
export interface Target {
  text: string
  icon: Component
  colour: string
  share(): unknown
}

/** What the sheets offer, wherever this phone has it. `done` runs once something was really shared. */
type Way = (what: () => Shared, done?: () => void) => Target | undefined

const green = 'var(--state-ready)'
/**
 * Runs `done` only once the sending resolves to true; a false answer, or no messenger to send
 * with, ends quietly.
 */
const through = async (sending: Promise<boolean> | undefined, done?: () => void) => void ((await sending) && done?.())

export const toWechatFriend: Way = (what, done) =>
  messengers.wechat && {
    text: '微信好友',
    icon: Wechat,
    colour: green,
    // The messenger is looked up again on tap; if it is gone by then, `what` isn't called either.
    share: () => through(messengers.wechat?.send(what(), 'friend'), done),
  }

export const toWechatTimeline: Way = (what, done) =>
  messengers.wechat && {
    text: '微信朋友圈',
    icon: Timeline,
    colour: 'var(--camp-fabled)',
    share: () => through(messengers.wechat?.send(what(), 'timeline'), done),
  }

export const toQqFriend: Way = (what, done) =>
  messengers.qq && {
    text: 'QQ好友',
    icon: Qq,
    colour: 'var(--camp-townsfolk)',
    share: () => through(messengers.qq?.send(what(), 'friend'), done),
  }

/** The phone's own list of apps, where none can be opened by name. */
export const toOtherApp: Way = (what, done) =>
  share.available && !messengers.wechat
    ? { text: '分享给好友', icon: More, colour: green, share: () => through(share.send(what()), done) }
    : undefined

export const toClipboard = (what: () => Shared, done?: () => void, told = '复制成功'): Target => ({
  text: '复制链接',
  icon: Copy,
  colour: 'var(--camp-traveller)',
  async share() {
    // Only the address goes to the clipboard, and a failed write leaves `done` uncalled.
    const copied = await clipboard.write(what().url)
    toast(copied ? told : '复制失败', 2000, copied)
    if (copied) done?.()
  },
})

export const only = (targets: (Target | undefined)[]) => targets.filter((target) => target !== undefined)
