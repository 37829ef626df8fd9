import { computed, reactive, watch } from 'vue'
import { storage } from '@/platform/storage'

/** Fills in a form that is about to be opened. */
export const fillIn = (key: string, form: object) => storage.set(key, { about: '', form })

/**
 * A form whose words stay on the phone until it has been sent: neither a lost network nor a closed app takes them.
 * `about` names what is filled in, such as the record that is being changed; the words for another one are let go.
 */
export function useKept<Form extends object>(key: string, blank: () => Form, about = '') {
  const kept = storage.get<{ about: string; form: Partial<Form> }>(key)
  const form = reactive({ ...blank(), ...(kept?.about === about && kept.form) }) as Form
  const untouched = JSON.stringify(blank())
  const isTouched = computed(() => JSON.stringify(form) !== untouched)

  const stop = watch(form, () => storage.set(key, isTouched.value ? { about, form } : undefined), { deep: true })

  return {
    form,
    /** Something is filled in that wasn't there from the start. */
    isTouched,
    clear: () => void Object.assign(form, blank()),
    /** The form has arrived. What it held may still be seen. */
    done() {
      stop()
      storage.remove(key)
    },
  }
}
