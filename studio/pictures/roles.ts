/*
 * A plain table from a role's key to its name, its camp and the objects that picture it. It draws
 * nothing itself: the objects are given by name, and the import is for types alone, so loading the
 * table pulls in no drawing code. The helper role turns five positional values into an entry, and
 * the compiler rejects an object name that does not exist.
 */
import type { ObjectName } from './art'

/**
 * A camp does not point to one role or one set. Both sets use the same six values, and among the
 * krv- roles two are demons, krv-2 and krv-5.
 */
export type Camp = 'townsfolk' | 'outsider' | 'minion' | 'demon' | 'traveller' | 'fabled'

/**
 * An entry does not hold its own key, so code that passes a role on and needs its number must
 * carry the key along.
 */
export interface Role {
  /**
   * Not unique: 102 and krv-7 have the same name. Look roles up by key, never by name.
   */
  name: string
  camp: Camp
  /**
   * May be shared between roles. krv-9 and krv-10 both show the sword, and what tells their
   * pictures apart is the props: shield and cup for one, mask and potion for the other.
   */
  object: ObjectName
  /** What stands on the table beside the object on the role's card, left and right. */
  props: [ObjectName, ObjectName]
}

/**
 * The last two arguments are the left and the right prop, in that order. All three objects have
 * the same type, so the compiler won't notice if they are swapped.
 */
const role = (name: string, camp: Camp, object: ObjectName, left: ObjectName, right: ObjectName): Role => ({
  name,
  camp,
  object,
  props: [left, right],
})

/** By number: the roles of Drovask, its fabled roles (201 on), those still on trial, whole camps, and behind `krv-` the roles of Korvane. */
export const roles: Record<string, Role> = {
  1: role('小恶魔', 'demon', 'imp', 'candle', 'dagger'),
  2: role('男爵', 'minion', 'crown', 'beer', 'purse'),
  3: role('投毒者', 'minion', 'potion', 'beer', 'cloche'),
  4: role('红唇女郎', 'minion', 'lips', 'mirror', 'letter'),
  5: role('间谍', 'minion', 'spy', 'magnifier', 'letter'),
  6: role('酒鬼', 'outsider', 'beer', 'cards', 'candle'),
  7: role('管家', 'outsider', 'cloche', 'bell', 'candle'),
  8: role('陌客', 'outsider', 'mask', 'lantern', 'door'),
  9: role('圣徒', 'outsider', 'candle', 'book', 'bell'),
  10: role('洗衣妇', 'townsfolk', 'shirt', 'letter', 'magnifier'),
  11: role('图书管理员', 'townsfolk', 'book', 'quill', 'candle'),
  12: role('调查员', 'townsfolk', 'magnifier', 'potion', 'camera'),
  13: role('厨师', 'townsfolk', 'chef-hat', 'cloche', 'potion'),
  14: role('共情者', 'townsfolk', 'heart', 'letter', 'candle'),
  15: role('占卜师', 'townsfolk', 'crystal-ball', 'cards', 'candle'),
  16: role('送葬者', 'townsfolk', 'coffin', 'candle', 'lantern'),
  17: role('僧侣', 'townsfolk', 'hood', 'book', 'candle'),
  18: role('守鸦人', 'townsfolk', 'raven', 'lantern', 'letter'),
  19: role('贞洁者', 'townsfolk', 'veil', 'mirror', 'candle'),
  20: role('猎手', 'townsfolk', 'bow', 'target', 'lantern'),
  21: role('士兵', 'townsfolk', 'helmet', 'shield', 'sword'),
  22: role('镇长', 'townsfolk', 'top-hat', 'bell', 'quill'),
  100: role('外来者', 'outsider', 'lantern', 'beer', 'door'),
  101: role('村民', 'townsfolk', 'house', 'bell', 'lantern'),
  102: role('爪牙', 'minion', 'bat', 'mask', 'potion'),
  201: role('摆渡人', 'fabled', 'hood', 'lantern', 'ticket'),
  202: role('敲钟人', 'fabled', 'bell', 'clock', 'candle'),
  203: role('和事佬', 'fabled', 'hand', 'cup', 'cards'),
  204: role('邮差', 'fabled', 'letter', 'quill', 'bell'),
  205: role('点灯人', 'fabled', 'candle', 'lantern', 'house'),
  206: role('双面镜', 'fabled', 'mirror', 'candle', 'mask'),
  207: role('默剧演员', 'fabled', 'mask', 'chair', 'lantern'),
  13341: role('饕餮', 'demon', 'cauldron', 'skull', 'cloche'),
  13369: role('穷奇', 'demon', 'bat', 'dagger', 'hand'),
  13370: role('赶尸人', 'minion', 'skull', 'bell', 'lantern'),
  13478: role('说梦人', 'townsfolk', 'sleepy', 'moon', 'candle'),
  traveller: role('旅行者', 'traveller', 'rocket', 'letter', 'lantern'),
  fabled: role('传奇', 'fabled', 'story', 'quill', 'candle'),
  'krv-1': role('梅林', 'townsfolk', 'wizard-hat', 'crystal-ball', 'book'),
  'krv-2': role('黑老大', 'demon', 'skull', 'purse', 'cards'),
  'krv-3': role('派西维尔', 'townsfolk', 'shield', 'crystal-ball', 'cup'),
  'krv-4': role('莫甘娜', 'minion', 'cauldron', 'potion', 'mirror'),
  'krv-5': role('刺客', 'demon', 'dagger', 'target', 'mask'),
  'krv-6': role('奥伯伦', 'minion', 'hood', 'lantern', 'door'),
  'krv-7': role('爪牙', 'minion', 'bat', 'dagger', 'beer'),
  'krv-8': role('忠臣', 'townsfolk', 'helmet', 'shield', 'bell'),
  'krv-9': role('好兰', 'townsfolk', 'sword', 'shield', 'cup'),
  'krv-10': role('坏兰', 'minion', 'sword', 'mask', 'potion'),
  'krv-goddess': role('女神', 'traveller', 'mirror', 'candle', 'letter'),
}
