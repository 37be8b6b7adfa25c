/*
 * Fills in the car value fields, closes the page and compares what a second opening shows. Both
 * pages share only stored, which saveCarvalue writes.
 */
import { expect, onTestFinished, test } from 'vitest'
import { reactive, ref } from 'vue'
import type { DataRecord } from '../../entities/paths.ts'
import { entriesIn, fillFields } from '../../testing/fillFields.ts'
import { showPage } from '../../testing/showPage.ts'
import CarValueFields from './CarValueFields.vue'

test('each field of the exchange shows its own entry when the page is opened again', async () => {
  const stored: DataRecord = {}
  async function open() {
    // Each page works on a clone, so an entry reaches the next page only by being saved. A shared
    // object would let unsaved entries pass.
    const tab = {
      salvageData: reactive(structuredClone(stored)),
      cv_insurance_companies: ref(['a', 'b'].map((code) => ({ code, value: `Insurer ${code}` }))),
      markOf: () => ({}),
      saveCarvalue: async (name: string, value: unknown) => void (stored[name] = value),
    }
    const page = await showPage(CarValueFields, { props: { tab } })
    onTestFinished(page.close)
    return page
  }
  const { root, close } = await open()
  await fillFields(root)
  const entered = entriesIn(root)
  close()
  expect(entriesIn((await open()).root)).toEqual(entered)
})
