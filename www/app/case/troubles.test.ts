/**
 * Two troubles at once, on pages that save. What is typed when, and where, is drawn by chance from a fixed seed; the environment
 * variable SEED tries another.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import type { Session } from '../../../server/handler.ts'
import type { CaseRecord } from '../../../server/samples/caseRecord.ts'
import { sampleCaseId } from '../../../server/sampleCases/buildCase.ts'
import { fieldSpecs, startFormUser, type FormUser } from '../testing/formUser.ts'
import { openOffice } from '../testing/office.ts'

const caseId = sampleCaseId(1)
/**
 * The draw picks by position, so adding or moving a field changes which one a given seed leads to.
 */
const fields = Object.keys(fieldSpecs)

/** Gives the same numbers from 0 to 1 for the same seed. */
function random(seed: number): () => number {
  let state = seed
  return () => {
    // Seed 1 gives the state 1103527590 and so the number 0.5139. Products above 2 ** 53 are
    // rounded, but in the same way each time, so a seed still repeats its sequence. The remainder
    // stays below 2 ** 31 and the result below 1, which keeps an index drawn from it within its
    // list.
    state = (state * 1_103_515_245 + 12_345) % 2 ** 31
    return state / 2 ** 31
  }
}

/**
 * The state that the test and the troubles share and change. While the app is closed, anna is
 * undefined. A reload puts a new user object in its place, so read it from here each time instead
 * of holding on to it.
 */
interface Play {
  office: Awaited<ReturnType<typeof openOffice>>
  anna: FormUser | undefined
  /** What the device has kept while the app is closed. */
  kept: ReturnType<FormUser['kill']>
  field: string
  /** What others have typed into the field, and what they saw there before. */
  others: string[]
  seen: unknown[]
}

/**
 * The first call chooses the fault; the second aims it at the operation of the drawn field, which
 * is known only once a play has begun.
 */
const disturbing =
  (fault: Parameters<Play['office']['control']['disturb']>[1]) =>
  ({ office, field }: Play): void =>
    office.control.disturb(fieldSpecs[field]!.operation, fault)

/**
 * Reads the server's own record, so it works without any signed-in user and past every fault on
 * the connection.
 */
const stored = (office: Play['office'], field: string): unknown =>
  fieldSpecs[field]!.stored(office.world.store.collection<CaseRecord>('case').get(caseId)!)

/**
 * Plays another session that changes the same field: it signs in, enters the case, takes the lock
 * if somebody else has it, saves and leaves. With Anna's own address it is her second device.
 */
async function typeElsewhere({ office, field, others, seen }: Play, email: string): Promise<void> {
  const { services } = await office.signIn(email)
  const { member, save } = fieldSpecs[field]!
  const { caseService } = services
  await caseService.enterCase(caseId)
  if (caseService.isUserLockedForUser()) await caseService.takeOwnership(caseId)
  // The count makes each value different, even if two troubles of one play type elsewhere.
  const value = `${email} ${others.length}`
  others.push(value)
  // Has to come before the saving; afterwards the field would hold the new value, and the text
  // that was replaced could not be accounted for.
  seen.push(stored(office, field))
  const send = (): Promise<unknown> => save(services, caseId, [{ op: 'replace', path: member, value }])
  // The trouble that waits for the user may meet this one.
  await send().catch(send)
  await caseService.leaveCase(caseId)
}

/**
 * The names appear in the test titles and are drawn up into pairs. Each trouble must cope with an
 * app that an earlier one has closed, hence the checks for anna.
 */
const troubles: Record<string, (play: Play) => unknown> = {
  'no connection': ({ anna }) => anna?.goOffline(),
  'a lost answer': disturbing({ kind: 'break', after: true }),
  'a lost request': disturbing({ kind: 'break' }),
  'a late answer': disturbing({ kind: 'delay', milliseconds: 150 }),
  'a refusal': disturbing({ kind: 'fail', status: 500 }),
  async 'a reload'(play) {
    // Starts again at once from what closing left on the device. If the app is already closed,
    // nothing happens.
    if (play.anna) play.anna = await startFormUser(play.office, await play.anna.close())
    await play.anna?.visit(play.field, caseId)
  },
  async 'a closed page'(play) {
    if (play.anna) play.kept = await play.anna.close()
    play.anna = undefined
  },
  'a killed app'(play) {
    // Unlike closing, killing is not awaited: the app gets no time to finish anything.
    if (play.anna) play.kept = play.anna.kill()
    play.anna = undefined
  },
  'an ended session'({ office, anna, kept }) {
    // A closed app has its token among the things it kept, so its session can end as well.
    // Deleting it on the server leaves the device unaware until it asks again.
    const ended = anna?.services.storage.getStorage().token ?? kept.token
    const sessions = office.world.store.collection<Session>('session')
    if (ended) sessions.delete(ended)
  },
  'a colleague who takes over': (play) => typeElsewhere(play, 'ben@example.org'),
  'a second device': (play) => typeElsewhere(play, 'anna@example.org'),
}
const names = Object.keys(troubles)
/**
 * Takes each pair once, whichever comes first: 11 troubles give 55 pairs. The order within a pair
 * is drawn in the test.
 */
const pairs = names.flatMap((first, index) => names.slice(index + 1).map((second) => [first, second] as const))

let office: Play['office']
// Every pair gets a fresh office, so no stored value or fault carries over. Warnings and errors
// are silenced.
beforeEach(async () => {
  office = await openOffice()
  for (const name of ['warn', 'error'] as const) vi.spyOn(console, name).mockReturnValue()
})

test.each(pairs)('%s and %s lose nothing that was typed', async (...pair) => {
  // The position of the pair is added to the seed, so each pair has its own sequence and gets the
  // same one when it runs alone. The names are compared as text, since the rest parameter is a new
  // array.
  const next = random(Number(process.env.SEED ?? 1) + pairs.findIndex((other) => other.join() === pair.join()))
  const play: Play = {
    office,
    anna: await startFormUser(office),
    kept: {},
    field: fields[Math.floor(next() * fields.length)]!,
    others: [],
    seen: [],
  }
  const { field } = play
  await play.anna!.visit(field, caseId)
  // Without the lock the field could still be read-only, and the first text would be skipped.
  await vi.waitFor(() => expect(play.anna!.services.caseService.hasUserLock()).toBe(true))

  let typed = ''
  // How many values others had typed when the user last typed; the final check uses it to tell who
  // came later.
  let typedAfter = 0
  async function type(text: string): Promise<void> {
    const shown = play.anna?.field(field)
    // Where the user cannot type, the earlier text stays the one to look for; nothing is demanded
    // that was never entered.
    if (!shown || shown.edit.isReadOnly.value || !play.anna!.currentPage.startsWith('inner.case')) return
    typed = text
    typedAfter = play.others.length
    await play.anna!.type(field, text)
    // In about three of ten cases the user stays in the field, so the next trouble can meet text
    // that has not been left yet. The short wait, in half of the cases, varies how far the saving
    // has got.
    if (next() < 0.7) await play.anna!.leaveField(field)
    if (next() < 0.5) await new Promise((resolve) => setTimeout(resolve, 20))
  }
  const order = next() < 0.5 ? pair : pair.toReversed()
  await type('first')
  for (const trouble of order) {
    await troubles[trouble]!(play)
    await type(`after ${trouble}`)
  }

  // The faults end before a closed app starts again, and it starts from what the device kept.
  office.control.heal()
  play.anna ??= await startFormUser(office, play.kept)
  const anna = play.anna
  anna.comeOnline()
  // The user goes on with his work, answers what he is asked, and signs in where he is led to.
  const answering = setInterval(() => {
    // Confirms one open dialog at a time; those that stay on a page change are left alone.
    anna.dialogs.shown.find(({ options }) => !options.staysOnPageChange)?.close('USER_OK')
  }, 10)
  // Stops the timer even if the test fails.
  onTestFinished(() => clearInterval(answering))
  // The whole round is repeated until it passes or 20 seconds are over, as saving may need several
  // visits. Going to a field on another page first makes the app leave this page and open it anew.
  await vi.waitFor(
    async () => {
      if (anna.currentPage === 'auth.login') await anna.signIn()
      await anna.visit(
        fields.find((other) => fieldSpecs[other]!.page !== fieldSpecs[field]!.page)!,
        caseId,
      )
      await anna.visit(field, caseId)
      const shown = await vi.waitUntil(() => anna.field(field), 5000)
      // What somebody has seen and then changed is not lost.
      const isSaved = [anna.stored(field), ...play.seen].includes(typed)
      const isMarked = shown.offer.value !== undefined || shown.edit.state.value === 'refused'
      const isAsked = shown.edit.value.value === typed && isMarked
      const state = { stored: anna.stored(field), shown: shown.edit.value.value, saving: shown.edit.state.value }
      expect(isSaved || isAsked, `${order.join(', then ')}: "${typed}" is lost (${JSON.stringify(state)})`).toBe(true)
    },
    { timeout: 20_000, interval: 50 },
  )
  // With one value from others, typedAfter 0 means it came after the user's last text, and it must
  // then be the one stored. With typedAfter 1 the user typed last, newer is undefined, and nothing
  // more is checked.
  const newer = play.others.slice(typedAfter).at(-1)
  // What is on its way nobody can call back.
  if (newer && !order.includes('a late answer')) expect(anna.stored(field)).toBe(newer)
})
