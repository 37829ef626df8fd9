import { computed, reactive, shallowRef, type WritableComputedRef } from 'vue'

const names = ['menu', 'end', 'record', 'night', 'news', 'nominate', 'chat', 'fabled', 'mark'] as const
type Name = (typeof names)[number]

/** The sheets of the page by name, true while open. There is one at a time. */
export function useSheets() {
  const shown = shallowRef<Name>()
  const sheet = (name: Name) =>
    computed({
      get: () => shown.value === name,
      set(open) {
        if (open) shown.value = name
        else if (shown.value === name) shown.value = undefined
      },
    })
  return reactive(Object.fromEntries(names.map((name) => [name, sheet(name)])) as Record<Name, WritableComputedRef<boolean>>)
}
