import { onScopeDispose, ref, type Ref } from 'vue'

/** Whether the screen has too little room for a table; follows its turns. */
export function usePhoneLayout(): Readonly<Ref<boolean>> {
  const narrow = matchMedia('(max-width: 767px)')
  const isPhone = ref(narrow.matches)
  const update = (): void => void (isPhone.value = narrow.matches)
  narrow.addEventListener('change', update)
  onScopeDispose(() => narrow.removeEventListener('change', update))
  return isPhone
}
