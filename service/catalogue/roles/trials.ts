import { DEMON, MINION, type RolePage, TOWNSFOLK } from './role'

/** Roles that are still being tried out. Whoever makes an edition can use them. */
export const trialRoles: RolePage[] = [
  {
    id: 13341,
    name: '饕餮',
    group: DEMON,
    brief: '每晚杀死一名玩家；吃到外来者，还能再杀一名',
    skill: '从第二晚开始，每天晚上选择一名玩家，他会死亡。如果他是外来者，你还要再选择一名玩家。有你在场，会多出一名外来者。',
    flavour: '“开胃菜不错，”它舔了舔嘴，“正餐呢？”',
    running: '从第二晚起，请饕餮选择一名玩家。他是外来者时，请饕餮再选一次，两个人都会死亡。',
    examples: ['饕餮选了[[管家]]，又选了[[厨师]]，天亮时两个人都死了。'],
    outsiders: 1,
  },
  {
    id: 13369,
    name: '穷奇',
    group: DEMON,
    brief: '每晚杀死一名玩家，但杀不死白天没举过手的人',
    skill: '从第二晚开始，每天晚上选择一名玩家。如果他白天投过票，他会死亡。有你在场，会多出一名外来者。',
    flavour: '它只听得见争吵声。',
    running: '从第二晚起，请穷奇选择一名玩家。翻看当天的投票记录：他投过票就会死亡，没有投过就平安无事。',
    examples: ['[[士兵]]白天一次手也没举，穷奇选了他，天亮时没有人死亡。'],
    outsiders: 1,
  },
  {
    id: 13370,
    name: '赶尸人',
    group: MINION,
    brief: '整局一次，让一名死去的玩家像活人一样过一天',
    skill: '整局游戏一次，在夜里选择一名死去的玩家。天亮后，他可以像活人一样提名和投票。有你在场，会少一名外来者。',
    flavour: '铃声一响，他们就跟着走。',
    running: '赶尸人使用能力后，天亮后把这名玩家的票还给他，并由你替他发起提名。天黑时收回。',
    examples: ['赶尸人叫醒了死去的[[男爵]]，邪恶阵营当天多了一票。'],
    outsiders: -1,
  },
  {
    id: 13478,
    name: '说梦人',
    group: TOWNSFOLK,
    brief: '每晚选一名玩家，得知他今晚有没有被唤醒',
    skill: '每天晚上，选择一名其他玩家，你会得知他今晚有没有被说书人唤醒。',
    flavour: '他睡着以后说的话，比醒着的时候有用。',
    running: '最后唤醒说梦人，请他选择一名玩家，告诉他那名玩家今晚有没有被唤醒过。',
    examples: ['说梦人选了自称[[士兵]]的[[小恶魔]]，得知“醒过”。'],
  },
]
