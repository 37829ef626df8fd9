/** What a score of credit is called, and the share of a game's experience that it leaves. */
interface CreditBand {
  from: number
  title: string
  text: string
  experience: number
}

/** From the best to the worst. */
export const creditBands: readonly CreditBand[] = [
  { from: 100, title: '满分', text: '信誉满分,请继续保持', experience: 1 },
  { from: 90, title: '优秀', text: '信誉优秀,请继续保持', experience: 1 },
  { from: 80, title: '良好', text: '信誉良好，仅获得75%游戏经验', experience: 0.75 },
  { from: 60, title: '中等', text: '信誉中等，获得50%游戏经验，无法领取每日任务和成长任务奖励', experience: 0.5 },
  { from: 0, title: '低下', text: '信誉低下，获得0%游戏经验，无法领取所有任务奖励，无法创建和加入游戏', experience: 0 },
]
export const creditBandOf = (score: number) => creditBands.find(({ from }) => score >= from) ?? creditBands.at(-1)!

/** How much credit it takes to play, for the reward of any task, and for that of a daily or growth task. */
export const creditFor = { play: 60, tasks: 60, dailyTasks: 80 }
