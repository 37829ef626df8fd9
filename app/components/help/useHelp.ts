import { computed, getCurrentScope, shallowRef } from 'vue'
import * as API from '@/api'
import { granted } from '@/api/granted'
import { toast } from '@/components/kit/toast'
import { onReturn } from '@/connection'
import { useMyPublic } from '@/store/my_public'
import { pause } from '@/utils/time'
import { kept, type Said } from './history'
import { type Answer, answerTo, answerToWords, type Questions } from './matching'

const KEY = 'customer_service_history'
/** So many lines come into sight at a time. */
const PAGE = 20
/** The bot takes a moment, so that the question is seen first. */
const MOMENT = 100

/** The talk with the bot. It stays on the phone, for each player by themselves. */
export function useHelp() {
  const myPublic = useMyPublic()
  const questions = shallowRef<Questions>({})
  const said = shallowRef(kept(myPublic.getStorageWithUser(KEY)))
  const shown = shallowRef(PAGE)
  const lines = computed(() => said.value.slice(-shown.value))
  const ended = computed(() => shown.value >= said.value.length)

  let number = 0
  const page = getCurrentScope()
  function add(line: Answer | { type: 'text'; content: string; showIcon?: boolean }, more: { isSelf?: boolean; noPersist?: boolean } = {}) {
    // What comes after the page has gone could land in the talk of the phone's next player.
    if (!page?.active) return
    const timestamp = Date.now()
    said.value = [...said.value, { isSelf: false, ...more, ...line, timestamp, msgId: `${timestamp}_${++number}` } as Said]
    shown.value++
    myPublic.setStorageWithUser({ key: KEY, data: kept(said.value) })
  }

  /** Two questions in quick succession have an answer each. */
  const reply = (answer: Answer | undefined) => answer && void pause(MOMENT).then(() => add(answer))

  const isMissing = shallowRef(false)
  let loading: Promise<void> | undefined
  const load = () => (loading ??= fetchQuestions().finally(() => (loading = undefined)))
  async function fetchQuestions() {
    if (Object.keys(questions.value).length) return
    const found = await granted(API.myCommon.getCustomservice(), '获取QA失败')
    isMissing.value = !found
    questions.value = found?.serviceData ?? {}
    if (Object.keys(questions.value).length) add({ type: 'questionList', data: questions.value }, { noPersist: true })
  }
  void load()
  onReturn(load)

  return {
    lines,
    ended,
    /** Whether the questions could not be loaded; then `load` asks again. */
    isMissing,
    load,
    older: () => void (ended.value || (shown.value += PAGE)),
    /** A question was tapped. */
    ask(question: string, node: Questions[string]) {
      add({ type: 'text', content: question, showIcon: true }, { isSelf: true })
      reply(answerTo(node))
    },
    /** Answers whether there was something to say. */
    say(typed: string) {
      const text = typed.trim()
      if (!text) return (toast('请输入内容'), false)
      add({ type: 'text', content: text }, { isSelf: true })
      // On a slow network, words may be quicker than the questions that they ask for.
      void load().then(() => reply(answerToWords(text, questions.value)))
      return true
    },
  }
}
