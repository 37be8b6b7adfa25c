/** Users at pages with fields, without a browser: what saves, waits, asks and leads on is real, but nothing is drawn. */
import { onTestFinished, vi } from 'vitest'
import { createRenderer, defineComponent, effectScope, h, inject, nextTick, type PropType, type Ref } from 'vue'
import { RouterView } from 'vue-router'
import { sampleCaseId } from '../../../server/sampleCases/buildCase.ts'
import type { CaseRecord as ServerCase } from '../../../server/samples/caseRecord.ts'
import { useCaseLock } from '../case/useCaseLock.ts'
import type { DataRecord } from '../entities/paths.ts'
import { savedUnder, useTextEdit, type Edit, type Save } from '../fields/useEdit.ts'
import { offerKey, type Offer } from '../fields/useOffer.ts'
import { provideServices, type Services } from '../services.ts'
import { withSalvage } from '../salvage/services.ts'
import { keepSession } from '../session/keepSession.ts'
import { usePageData } from '../shell/navigation.ts'
import { FailedRequest } from '../shell/serverRequests.ts'
import type { DeviceStorage } from '../shell/storageService.ts'
import type { PatchOperation } from '../shell/types.ts'
import { useServices } from '../useServices.ts'
import type { openOffice } from './office.ts'

type Office = Awaited<ReturnType<typeof openOffice>>

/**
 * Ties a field to its page, to its place in the page's data, to the service that saves it and to
 * its place in the server's record. Tests can thus compare what was typed with what was stored.
 */
interface FieldSpec {
  page: string
  member: string
  /** The record on the page to which the field belongs. */
  record(values: Record<string, DataRecord>): DataRecord
  save(services: Services, caseId: string, operations: PatchOperation[]): Promise<unknown>
  /** The operation by which tests disturb the save. */
  operation: string
  stored(record: ServerCase): unknown
}

const caseInfo = {
  page: 'inner.case-edit-admin-data',
  operation: 'casePatch',
  record: ({ caseData }: Record<string, DataRecord>) => caseData!.admin_data as DataRecord,
  // Fields name their member alone, but the case is patched from its root: "claim_number" becomes
  // "admin_data/claim_number". The salvage service below gets its paths unchanged.
  save: ({ caseService }: Services, caseId: string, operations: PatchOperation[]) =>
    caseService.patch(
      caseId,
      operations.map((operation) => ({ ...operation, path: `admin_data/${operation.path}` })),
    ),
}

/** One field of each way in which pages save; the case information has two. */
export const fieldSpecs: Record<string, FieldSpec> = {
  'Claim number': {
    ...caseInfo,
    member: 'claim_number',
    stored: ({ admin_data }) => admin_data.claim_number,
  },
  'Claim location': {
    ...caseInfo,
    member: 'claim_location',
    stored: ({ admin_data }) => admin_data.claim_location,
  },
  'Damage description': {
    page: 'inner.case-edit-salvage-data',
    member: 'damage_description',
    operation: 'caseSalvage',
    record: ({ salvageData }) => salvageData!,
    save: (services, caseId, operations) => withSalvage(services).salvageService.patch(caseId, operations),
    stored: ({ salvage }) => salvage.damage_description,
  },
}

interface ShownField {
  edit: Edit<string>
  offer: Readonly<Ref<Offer | undefined>>
}

/**
 * A component's inject sees what its ancestors provide, not what it provides itself. The offer is
 * therefore read one level below EntryField.
 */
const OfferReader = defineComponent({
  props: { take: { type: Function as PropType<(offer: ShownField['offer']) => void>, required: true } },
  setup(props) {
    props.take(inject(offerKey)!)
    return () => null
  },
})

const EntryField = defineComponent({
  props: {
    id: { type: String, required: true },
    modelValue: { type: String, default: '' },
    save: { type: Function as PropType<Save<string>>, required: true },
    shown: { type: Map as PropType<Map<string, ShownField>>, required: true },
  },
  emits: ['update:modelValue'],
  setup(props, { emit }) {
    const edit = useTextEdit({ ...props, label: props.id }, emit)
    // The entry comes into the map only when OfferReader is set up, so a field that is found there
    // has both its edit and its offer.
    const take = (offer: ShownField['offer']): void => void props.shown.set(props.id, { edit, offer })
    return () => h(OfferReader, { take })
  },
})

/**
 * Makes a page without a look that still uses the app's services, case lock and page data, with
 * one EntryField for each spec that names this page.
 */
const createPage = (page: string, shown: Map<string, ShownField>) =>
  defineComponent({
    setup() {
      const services = useServices()
      const { caseId } = useCaseLock()
      const values = usePageData<Record<string, DataRecord>>()
      // Forgets the fields of the page before. Otherwise a test could get hold of an edit whose
      // page is gone.
      shown.clear()
      const fields = Object.entries(fieldSpecs).filter(([, spec]) => spec.page === page)
      // A missing or null member shows as an empty text. What a field emits goes into the page's
      // own record, while its save sends the value as a single replace operation.
      const draw = () =>
        fields.map(([id, { member, record, save }]) =>
          h(EntryField, {
            key: id,
            id,
            shown,
            modelValue: String(record(values)[member] ?? ''),
            'onUpdate:modelValue': (text: string) => (record(values)[member] = text),
            save: savedUnder(member, (value: string) =>
              save(services, caseId, [{ op: 'replace', path: member, value }]),
            ),
          }),
        )
      return () => h('form', draw())
    },
  })

/** The router asks each page for its root. */
const nothing = { getRootNode: (): object => nothing }
const node = (): object => ({ ...nothing })
/**
 * Vue sets up, updates and unmounts components through this renderer as usual, but its node
 * operations do nothing, so no DOM is needed.
 */
const { createApp } = createRenderer<object, object>({
  insert() {},
  remove() {},
  patchProp() {},
  setText() {},
  setElementText() {},
  createElement: node,
  createText: node,
  createComment: node,
  parentNode: () => nothing,
  nextSibling: () => null,
})

/** What the app asks of the browser's window; all apps of a test file share it, so only one is at work at a time. */
function standInForWindow() {
  // The page counts as visible and focused until close() hides it.
  const page = Object.assign(new EventTarget(), {
    visibilityState: 'visible',
    hasFocus: () => true,
    activeElement: null,
    documentElement: {},
  })
  const window = new EventTarget()
  vi.stubGlobal('document', page)
  // Without this name, a check with instanceof HTMLElement would throw a ReferenceError in Node.
  vi.stubGlobal('HTMLElement', EventTarget)
  // Called as bare globals, these methods would lack an EventTarget as their this, so they are
  // bound to one.
  vi.stubGlobal('addEventListener', window.addEventListener.bind(window))
  vi.stubGlobal('removeEventListener', window.removeEventListener.bind(window))
  return { page, window }
}

/** Starts the app on a device that has kept `stored`; the session in it still holds, unless the server has ended it. */
export async function startFormUser(office: Office, stored: DeviceStorage = {}, email = 'anna@example.org') {
  // The globals have to stand before the app opens, so that whatever looks for them at the start
  // finds them.
  const { page, window } = standInForWindow()
  const { services, dialogs } = await office.open({ stored })
  const scope = effectScope()
  const { navigation, server, state, storage } = services
  // This is the storage object itself, not a copy: close() and kill() read from it what has been
  // kept by then.
  const kept = storage.getStorage()
  const shown = new Map<string, ShownField>()

  /** Nothing comes through any more, not even the answers to what is on its way. */
  let cut = Promise.withResolvers<never>()
  // When no request is racing against it, the rejection would count as unhandled and disturb the
  // test run.
  cut.promise.catch(() => {})
  let isCut = false
  const send = server.send.bind(server)
  vi.spyOn(server, 'send').mockImplementation((...request) => {
    if (isCut) return Promise.reject(new FailedRequest(0, ''))
    // A request that is cut off has already been handed to the real send. The server may thus act
    // on it although the app sees a failure with status 0.
    return Promise.race([send(...request), cut.promise])
  })
  // The flag turns away later requests, and the rejection ends those that are on their way.
  function cutOff(): void {
    isCut = true
    cut.reject(new FailedRequest(0, ''))
  }

  const { router } = navigation
  // Two specs share a page, hence the set. Adding a route under a name that exists replaces it, so
  // address and meta stay and only the component changes.
  for (const name of new Set(Object.values(fieldSpecs).map((spec) => spec.page))) {
    const { path, meta } = router.getRoutes().find((route) => route.name === name)!
    router.addRoute({ name, path, meta, component: createPage(name, shown) })
  }
  // A changed key makes Vue mount the page anew instead of reusing the one that stands.
  const app = createApp({ render: () => h(RouterView, { key: navigation.pageKey.value }) })
  provideServices(app as never, services)
  scope.run(() => keepSession(services, page as unknown as Document))
  app.use(router)

  async function signIn(): Promise<void> {
    await office.enter(services, email)
  }
  // A device that has kept a token goes on with that session, as after a restart.
  if (!kept.token) await signIn()
  app.mount(nothing)

  let isOver = false
  // Runs after close() or kill() and again when the test finishes, so the second call must do
  // nothing. The line is cut first: nothing that is sent while the app unmounts reaches the
  // server.
  function end(): void {
    if (isOver) return
    isOver = true
    cutOff()
    app.unmount()
    scope.stop()
    services.controlEventsSocket.close()
  }
  onTestFinished(end)

  const fieldOf = async (id: string): Promise<ShownField> =>
    vi.waitUntil(() => shown.get(id), { timeout: 15_000, interval: 5 })

  return {
    services,
    dialogs,
    signIn,
    // A getter, since a plain property would keep the page of the moment when the user was
    // started.
    get currentPage() {
      return navigation.current
    },
    /** Goes to the page of a field, as a tap on it does; resolves when the tap has led somewhere or nowhere. */
    visit: (id: string, caseId = sampleCaseId(1)) => navigation.go(fieldSpecs[id]!.page, { caseId }),
    // Changes the text without committing it; leaveField does that. A field that has not come up
    // yet is waited for.
    async type(id: string, text: string): Promise<void> {
      const { edit } = await fieldOf(id)
      edit.change(text)
      await nextTick()
    },
    leaveField: async (id: string): Promise<void> => (await fieldOf(id)).edit.commit(),
    field: (id: string) => shown.get(id),
    /** What the server has. */
    stored: (id: string, caseId = sampleCaseId(1)) =>
      fieldSpecs[id]!.stored(office.world.store.collection<ServerCase>('case').get(caseId)!),
    // The line is cut before the state tells of it, so whatever reacts to the state already finds
    // the server out of reach.
    goOffline(): void {
      cutOff()
      state.online = false
    },
    comeOnline(): void {
      isCut = false
      // A rejected promise stays rejected and would fail each new request at once, so a fresh one
      // is needed. The state changes last, so that what it sets off gets through.
      cut = Promise.withResolvers<never>()
      cut.promise.catch(() => {})
      state.online = true
    },
    /** Closes the page and gives what the device keeps. */
    async close(): Promise<DeviceStorage> {
      // Set before the events go out, as their listeners may read it.
      page.visibilityState = 'hidden'
      window.dispatchEvent(Object.assign(new Event('pagehide'), { persisted: false }))
      page.dispatchEvent(new Event('visibilitychange'))
      await nextTick()
      // Copied before end(), so that nothing the teardown writes gets in, and the next app shares
      // no objects with this one.
      const stays = JSON.parse(JSON.stringify(kept)) as DeviceStorage
      end()
      return stays
    },
    /** The device ends the app without a word. */
    kill(): DeviceStorage {
      // No event and no tick come first, so an entry survives only if it was in the storage
      // already.
      const stays = JSON.parse(JSON.stringify(kept)) as DeviceStorage
      end()
      return stays
    },
  }
}
export type FormUser = Awaited<ReturnType<typeof startFormUser>>
