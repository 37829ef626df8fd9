/**
 * Holds eight multiple-choice questions about manners of speech as plain data, without any logic.
 * Each pairs a rule with a question and four lettered options. The right letter is kept elsewhere,
 * so moving an option to another letter here changes which text counts as right. Titles are not
 * unique, as two questions share one, and so cannot serve as keys.
 */
interface SpeakingQuestion {
  /** The rule that it is about. */
  title: string
  /**
   * Some ask for the line that breaks the rule, others for the one that keeps it.
   */
  problem: string
  /**
   * The type demands all four letters, so a question with three options does not compile.
   */
  answerList: Record<'A' | 'B' | 'C' | 'D', string>
}

/** How we speak with each other. Which option is right stands in `protocol/quiz.ts`, for the service asks as well. */
export const questions: SpeakingQuestion[] = [
  {
    title: '不攻击、不辱骂其他玩家',
    problem: '下面哪句话是在攻击别人？',
    answerList: { A: '“你脑子是不是不好使？”', B: '“这么菜还来玩，回家吧！”', C: '“跟你一局真晦气。”', D: '以上都是' },
  },
  {
    title: '不赌咒发誓，不说气话',
    problem: '下面哪句话不是赌咒，也不是气话？',
    answerList: {
      A: '“我要是坏人，出门就摔跤！”',
      B: '“爱信不信，我不说了。”',
      C: '“昨晚的线索指向3号，大家想一想。”',
      D: '“我拿账号发誓，我是好人！”',
    },
  },
  {
    title: '不用游戏逻辑以外的话担保自己',
    problem: '下面哪句话是在讲道理，而不是担保？',
    answerList: {
      A: '“认识我的都知道，我从不骗人。”',
      B: '“我要是骗你们，请全房间喝奶茶。”',
      C: '“两轮投票我都反对，票型说明了立场。”',
      D: '“房主是我朋友，他能替我作证。”',
    },
  },
  {
    title: '不谈论游戏以外的信息',
    problem: '下面哪句话没有泄露场外信息？',
    answerList: {
      A: '“他刚在微信上告诉我，他是坏人。”',
      B: '“刚才有点卡，麻烦再说一遍。”',
      C: '“我瞄到他的屏幕了，他是恶魔。”',
      D: '“上一局的人私下说，今晚都投5号。”',
    },
  },
  {
    title: '判断一个真实的例子',
    problem: '任务失败后，有人说：“5号就是个拖油瓶，谁带他谁倒霉。”这句话是——',
    answerList: { A: '攻击队友', B: '正常推理', C: '友好提醒', D: '游戏策略' },
  },
  {
    title: '判断一个真实的例子',
    problem: '同样是任务失败，谁的发言最积极？',
    answerList: {
      A: '“没关系，我们看看是哪一步出了问题。”',
      B: '“输定了，随便投吧。”',
      C: '“都怪2号，没法玩了。”',
      D: '“我去吃饭了，你们自己玩。”',
    },
  },
  {
    title: '换一种更好的说法',
    problem: '“我发誓我是好人，骗你是小狗！”怎么说更好？',
    answerList: {
      A: '“我用人格担保，我是好人。”',
      B: '“我是好人，我的两次投票都帮了任务。”',
      C: '“不信我的，全是坏人。”',
      D: '“随便你们怎么想。”',
    },
  },
  {
    title: '提醒和举报',
    problem: '有人骂人、赌咒或者说场外信息，怎么做最好？',
    answerList: { A: '骂回去，让他知道厉害', B: '马上退出，换个房间', C: '先友善提醒，不改再举报', D: '跟着一起说' },
  },
]
