import { watch } from 'vue'
import { endOfTyping } from '../dialogs/endOfTyping.ts'
import type { Services } from '../services.ts'

const holdPage = (event: Event): void => event.preventDefault()

/**
 * Elsewhere the app promises to keep what is typed. Where the device has no room for that, the user must know, and is asked before he
 * closes the app.
 */
export function tellWhenFull({ storage, messageService }: Pick<Services, 'storage' | 'messageService'>): void {
  let isTold = false
  async function tell(): Promise<void> {
    if (isTold) return
    isTold = true
    await endOfTyping()
    await messageService.confirm('errors.deviceFull.Title', 'errors.deviceFull.Text', {
      onlyOk: true,
      staysOnPageChange: true,
    })
  }
  watch(
    () => storage.isFull,
    (isFull) => {
      removeEventListener('beforeunload', holdPage)
      if (!isFull) return
      addEventListener('beforeunload', holdPage)
      void tell()
    },
    { immediate: true },
  )
}
