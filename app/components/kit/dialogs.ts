import { shallowReactive, shallowRef, watch } from 'vue'

export interface Question {
  title?: string
  text: string
  ok: string
  /** Without it there is nothing to decide. */
  cancel?: string
  danger?: boolean
  answer: (yes: boolean) => void
}

/** Questions that wait for the player; the first is on screen. */
export const questions = shallowReactive<Question[]>([])

const ask = (question: Omit<Question, 'answer'>, until = () => false) =>
  new Promise<boolean>((resolve) => {
    const asked: Question = {
      ...question,
      answer(yes) {
        stop()
        questions.splice(questions.indexOf(asked), 1)
        resolve(yes)
      },
    }
    const stop = watch(until, (over) => over && asked.answer(false))
    questions.push(asked)
  })

/** Asks the player to decide. Closing the question means no, and so does leaving it open `until` it is too late. */
export const confirm = (
  question: { title?: string; text: string; ok?: string; cancel?: string; danger?: boolean },
  until?: () => boolean,
) => ask({ ok: '确定', cancel: '取消', ...question }, until)

/** Tells something that the player has to take note of. */
export const alert = (message: { title?: string; text: string; ok?: string }) => ask({ ok: '知道了', ...message }).then(() => {})

/** What the player waits for, or nothing. */
export const waitingFor = shallowRef<string>()
const works: { text: string }[] = []

/** Covers the app until the work is done, well or badly. */
export async function busy<T>(text: string, work: Promise<T>): Promise<T> {
  const own = { text }
  works.push(own)
  waitingFor.value = text
  try {
    return await work
  } finally {
    works.splice(works.indexOf(own), 1)
    waitingFor.value = works.at(-1)?.text
  }
}
