import { onUnmounted, reactive, watch } from 'vue'
import { onBeforeRouteLeave } from 'vue-router'
import { clone, type DataRecord } from '../../entities/paths.ts'
import type { Services } from '../../services.ts'
import { userHere } from '../../shell/storageService.ts'
import { useServices } from '../../useServices.ts'

const keyOf = ({ navigation, storage }: Services): string =>
  ['newEntry', userHere(storage.getStorage()), navigation.router.currentRoute.value.path].join('|')

/** Whether an entry was being filled in on this page when the app ended or the page was built afresh. */
export const hasNewEntry = (services: Services): boolean => keyOf(services) in services.storage.getStorage()

/**
 * An entry that is filled in as a whole before it is sent. The device holds it until it is stored or given up, so
 * that neither a restart nor the end of his sign-in empties the form. He is asked before he leaves it by another way than the form's own
 * buttons. `make` gets what was held, `save` tells whether the server has it, and `leave` leads on from the form.
 */
export function useNewEntry<Entry extends { entity: DataRecord }>(
  make: (held?: DataRecord) => Entry,
  save: (entry: Entry) => Promise<boolean>,
  leave: () => unknown,
) {
  const services = useServices()
  const stored = services.storage.getStorage()
  const key = keyOf(services)
  const entry = reactive(make(clone(stored[key] as DataRecord | undefined))) as Entry
  const stop = watch(entry.entity, (record) => (stored[key] = clone(record)))

  function forget(): void {
    stop()
    delete stored[key]
  }
  onBeforeRouteLeave(async () => {
    if (!services.userService.isLoggedIn() || !(key in stored)) return true
    const buttons = { ok: { text: 'fields.kept.discard', danger: true }, cancel: { text: 'case.unsaved.stay' } }
    const { messageService } = services
    const answer = await messageService.confirm('editor.discard.Title', 'case.participants.entry.notAdded', { buttons })
    return answer === 'USER_OK'
  })
  onUnmounted(() => {
    if (services.userService.isLoggedIn() && keyOf(services) !== key) forget()
  })

  async function end(): Promise<void> {
    forget()
    await leave()
  }
  return {
    entry,
    end,
    async add(): Promise<void> {
      if (await save(entry)) await end()
    },
  }
}
