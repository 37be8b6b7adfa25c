/*
 * Drives the page of trialSvgPage.ts with made-up answers, from the first request to the outline
 * that the switches leave on a drawing. The constants build one small drawing, open() starts the
 * page with it and hands back the requests, and the tests then click and read the document. Since
 * render waits for the first drawing, that one stands by the time open() returns.
 */
import { expect, test } from 'vitest'
import { answeringPage, outOfOrder, type Fields } from '../../testing/answeringPage.ts'
import { startPage } from '../../global/zavClass.ts'
import { pageClass } from './trialSvgPage.ts'

const [left, right] = ['<zav:dvnleft>1</zav:dvnleft>', '<zav:dvnright>2</zav:dvnright>']
const part = (title: string, sides: string, language = 'D') =>
  `<zav:title><zav:lang languagecode="${language}">${title}</zav:lang></zav:title><zav:objectinfo>${sides}</zav:objectinfo>`
/**
 * Door is the one title in another language than the D of the start, so it is not listed, yet it
 * still counts: Cap has the switch number 4 while standing fourth in the list.
 */
const drawing = `<svg viewBox="0 0 10 10" onload="alert(1)"><g id="Standardebene">
  <g id="ZAVID_1"><metadata>${part('Tür', left + right)}${part('&lt;img&gt;', left + right)}${part('Door', left, 'GB')}${part('Clip', left)}${part('Cap', right)}</metadata>
    <g id="ZAVID_1_a"><rect width="5" height="5"/></g></g>
  <g id="ZAVID_2"><rect width="2" height="2"/></g></g></svg>`
/**
 * btoa takes one character per byte, so the text is turned into UTF-8 first, as the page expects.
 * Given directly, the ü would become the lone byte 252, which is no valid UTF-8.
 */
const graphicArray = btoa(String.fromCodePoint(...new TextEncoder().encode(drawing)))

const find = (selector: string) => document.querySelector<HTMLElement>(selector)!
const texts = (selector: string) =>
  [...document.querySelectorAll(selector)].map(({ textContent }) => textContent.trim())
/**
 * SVG elements have no click() of their own. These events don't bubble, so a plain listener has to
 * sit on the element itself.
 */
const fire = (selector: string, type: string) => find(selector).dispatchEvent(new MouseEvent(type))

async function open(readGraphic: (fields: Fields) => unknown = () => ({ graphicArray })): Promise<Fields[]> {
  const constructionGroups = ['All', 'Door', 'Roof'].map((name, key) => ({
    constructionGroupKey: key,
    constructionGroupName: name,
  }))
  const start = { constructionGroups, languageCode: 'D', mainTypeKey: 42 }
  const requests = answeringPage((fields) => (fields.action === 'readGraphic' ? readGraphic(fields) : start))
  document.body.innerHTML = '<main id="main"><article></article></main>'
  const data = { title: 'x', chapters: [{ id: 'pnlGraphicalPartSelection' }] } as never
  await startPage(pageClass, { messages: zavInstance.messages, data }).render!()
  return requests
}

test('it lists the groups but the first, shows the first listed, and names the parts under the pointer', async () => {
  const requests = await open()
  expect(texts('#constructiontable td')).toEqual(['1 - Door', '2 - Roof'])
  expect(requests[1]).toMatchObject({ constructionGroupKey: '1', mainTypeKey: '42' })
  expect(find('#svg').hasAttribute('onload')).toBe(false)
  expect(find('#ZAVID_2').style.stroke).toBe('rgb(192, 192, 192)')
  fire('#ZAVID_1', 'mouseenter')
  expect(find('#displayToolTip').innerHTML).toBe(`Tür<br>&lt;img&gt;<br>${'.'.repeat(19)}`)
  expect(find('#ZAVID_1_a').style.opacity).toBe('0.5')
  fire('#ZAVID_1', 'mouseleave')
  expect([find('#displayToolTip').innerHTML, find('#ZAVID_1_a').style.fill]).toEqual(['', 'none'])
})

const [blue, green, red] = ['rgb(19, 145, 242)', 'rgb(0, 128, 0)', 'rgb(255, 0, 0)']

// The switches are clicked in turn, and the last change decides unless a part is blue. In the
// fifth case right0 goes on and off again after right1, so part 0 changed last and its left side
// gives green. In the sixth Cap has only a right side, hence blue, which wins over the later
// green.
test.each([
  [['0'], green],
  [['0', '0'], ''],
  [['0', 'right0'], blue],
  [['0', 'right1'], red],
  [['0', 'right1', 'right0', 'right0'], green],
  [['right4', '0'], blue],
])('the switches %j give the outline "%s"', async (switches, color) => {
  await open()
  fire('#ZAVID_1', 'click')
  expect(texts('#click td:nth-child(2)')).toEqual(['Tür', '<img>', 'Clip', 'Cap'])
  for (const name of switches) find(`#myonoffswitch${name}`).click()
  find('#btnUpdateVehicleBackBegin').click()
  fire('#ZAVID_1', 'mouseleave')
  expect(find('#ZAVID_1_a').style.stroke).toBe(color)
  expect(find('#constructiontable input').hidden).toBe(color === '')
})

test('a drawing that fails is told, and the one before it does not stand in its place', async () => {
  await open(({ constructionGroupKey }) => (constructionGroupKey === '1' ? { graphicArray } : outOfOrder()))
  find('#constructiontable tr:last-child button').click()
  // The click leaves no promise to wait for, so the note is polled. The failure is told before the
  // note is shown, so the dialog needs no polling.
  await expect.poll(() => find('#zidAdMainSvg').textContent).toContain('could not be loaded')
  expect(find('dialog').textContent).toContain('error Out of order')
})
