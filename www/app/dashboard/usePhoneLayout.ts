import { onScopeDispose, ref, type Ref } from 'vue'

/** Whether the screen has too little room for what tablets show; follows its turns. */
export function usePhoneLayout(maxWidth = 767): Readonly<Ref<boolean>> {
  const narrow = matchMedia(`(max-width: ${maxWidth}px)`)
  const isPhone = ref(narrow.matches)
  const update = (): void => void (isPhone.value = narrow.matches)
  narrow.addEventListener('change', update)
  onScopeDispose(() => narrow.removeEventListener('change', update))
  return isPhone
}
