/*
 * Shows a group straight from a record, without a request, and looks at what ends up in the page:
 * the list of parts and the flags on the drawing.
 */
import { afterEach, expect, test } from 'vitest'
import { zodInstance } from '../../zaziduvarureriv/older/model/zodClass.ts'
import { answeringPage } from '../../testing/answeringPage.ts'
import { showGroup } from './groups.ts'

// The flags come from an instance all tests in this module share, so the list is emptied again.
afterEach(() => void (zodInstance.visualInfoDvns = []))

const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100">
  <g id="ZAVID_001010"><polygon points="10,10 90,10 90,90"/></g>
</svg>`

test('a group without notes of the maker is shown, with its parts and the flags of their photos', () => {
  answeringPage(() => ({}))
  document.body.innerHTML = `<select id="componentGroup"></select><select id="componentPart"></select><div id="componentCards"></div>
    <div id="componentDrawing"><div id="componentSheet"><div id="componentFlags"></div></div></div>`
  zodInstance.visualInfoDvns = [1010]
  // The record has no `makerNotes`, which a server may leave out; drawing must cope with that.
  showGroup(drawing, { key: 1, parts: [{ dvnLeft: 1010, desc: 'Bumper' }], positions: { 1010: ['010'] } })
  expect([...document.querySelectorAll('#componentPart option')].map(({ textContent }) => textContent)).toContain(
    'Bumper',
  )
  expect(document.querySelector('#componentFlags .visualFlagClass')).not.toBeNull()
})
