import { computed, shallowRef } from 'vue'

/**
 * What is wrong in a form, told at its field. `find` names what can be wrong, field by field; only the first is told at a time.
 * Nobody hears of it before the form was sent once, and it is gone as soon as it is put right.
 */
export function useProblem<Field extends string>(find: () => Record<Field, string | false | undefined>) {
  const sent = shallowRef(false)
  const first = () => Object.entries(find()).find(([, text]) => text) as [Field, string] | undefined
  const problem = computed(() => {
    const [field, text] = (sent.value && first()) || []
    return { [field ?? '']: text } as Partial<Record<Field, string>>
  })
  /** Answers whether the form can go. */
  function isReady() {
    sent.value = true
    return !first()
  }
  return { problem, isReady }
}
