/*
 * Gives access to the stored runs of the decision wizard and checks the text of a run before it is
 * taken for one. Small checks are combined into larger ones up to the shape of a whole run, and
 * readRun applies that to the parsed JSON. The type assertion there rests on these checks alone,
 * so they have to change together with the type.
 */
import type { ProgressAndResult } from '../../www/zod/mervalo/decisionWizard/records.ts'
import type { Store } from '../store.ts'

/** By the contract's id. They lie apart from it, since they hold whole photos. */
export const wizardRunsIn = (store: Store) => store.collection<ProgressAndResult>('decisionWizard')

type Check = (value: unknown) => boolean

const isText: Check = (value) => typeof value === 'string'
const isNumber: Check = (value) => typeof value === 'number'
const isTitle: Check = (value) => value === undefined || isText(value)
const listOf =
  (check: Check): Check =>
  (value) =>
    Array.isArray(value) && value.every(check)
const textOrListOf =
  (check: Check): Check =>
  (value) =>
    isText(value) || listOf(check)(value)
/**
 * Members that are not named are ignored. One that is missing is read as undefined and fails,
 * unless its check allows that, as isTitle does.
 */
const recordOf =
  (members: Record<string, Check>): Check =>
  (value) =>
    typeof value === 'object' &&
    value !== null &&
    Object.entries(members).every(([name, check]) => check(Reflect.get(value, name)))

const isFile = recordOf({ name: isText, size: isText, dataUrl: isText })
const isValueEntry = recordOf({ id: isText, text: textOrListOf(isText), value: textOrListOf(isFile) })
const isRun = recordOf({
  progress: listOf(recordOf({ page: isNumber, title: isTitle, values: listOf(isValueEntry) })),
  result: listOf(recordOf({ id: isNumber, title: isTitle, text: textOrListOf(isText), value: isText })),
})

/** Nothing for a text that the wizard or its print couldn't read again. */
export function readRun(json: string): ProgressAndResult | undefined {
  try {
    const run: unknown = JSON.parse(json)
    return isRun(run) ? (run as ProgressAndResult) : undefined
  } catch {
    return undefined
  }
}
