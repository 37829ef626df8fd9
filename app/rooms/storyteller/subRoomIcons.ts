/*
 * Pairs each icon name that a private room can carry with the Vue component that draws it, so room
 * data holds plain names.
 */
import type { Component } from 'vue'
import library from '~icons/ph/books-fill'
import beer from '~icons/ph/beer-stein-fill'
import church from '~icons/ph/church-fill'
import kitchen from '~icons/ph/cooking-pot-fill'
import tree from '~icons/ph/tree-fill'
import mill from '~icons/ph/windmill-fill'
import type { SubRoomIcon } from './subRooms'

/**
 * Record demands an entry for each SubRoomIcon, so a name added there fails type checking until it
 * has a picture here.
 */
const icons: Record<SubRoomIcon, Component> = { beer, kitchen, church, mill, tree, library }
/** The picture on the door of a private room. */
export const subRoomIcon = (name: SubRoomIcon) => icons[name]
