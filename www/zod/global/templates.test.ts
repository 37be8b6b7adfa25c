import { expect, test } from 'vitest'
import { markup } from './markup.ts'
import {
  attrs,
  chapterCol,
  chapterTable,
  defineTemplates,
  footer,
  loadAndRender,
  select,
  tab,
  tag,
  widthInPerc,
} from './templates.ts'

defineTemplates({ stress: ({ text }: { text: string }) => markup`<em>${text}</em>` })

test.each([
  [
    tag({ tag: 'input', maxlength: 20, value: 'A&"B', disabled: true, checked: false, title: null }),
    '<input maxlength="20" value="A&amp;&quot;B" disabled/>',
  ],
  [
    tag({
      tag: 'p',
      html: '<b>',
      sub: [
        { tag: 'i', html: markup`<br>` },
        { tmpl: 'stress', text: 'a' },
      ],
    }),
    '<p><i><br></i><em>a</em>&lt;b&gt;</p>',
  ],
  [attrs({ id: () => 'a', list: [1], record: {}, onclick: 'run()', 'a b': 1, left: 1 }, { except: 'left' }), ' id="a"'],
  [attrs({ click: ['page.leave', 1] }), ' data-action="page.leave" data-args="[1]"'],
  [select({ id: 'a', options: [] }), '<select id="a" disabled></select>'],
  [select({ disabled: false }), '<select></select>'],
  [
    select({ noVal: { key: '', value: '-', selected: [] }, options: [{ key: 0, value: '<0>', selected: true }] }),
    '<select><option value="">-</option><option value="0" selected>&lt;0&gt;</option></select>',
  ],
  [
    chapterTable({ id: 't', label: 'x', trs: [{ class: 'r', tds: [{ class: 'c', html: 'b', tags: { tag: 'i' } }] }] }),
    '<table id="t"><tbody><tr class="r"><td class="c"><i></i>b</td></tr></tbody></table>',
  ],
  [
    chapterCol({
      skipChapterColClass: true,
      rows: [
        {},
        {
          label: 'VIN',
          labelClass: 'l',
          rowClassPrefix: 'r ',
          ddClasses: 'd',
          input: [{ id: 'vin' }, {}, { html: '!' }],
        },
      ],
    }),
    '<dl class="chapterRows"><dt class="r"><label id="vinLabel" for="vin" class="l">VIN</label></dt>' +
      '<dd class="r d"><input id="vin" type="text"/>!</dd></dl>',
  ],
  [widthInPerc(3, 'MIN-WIDTH:10px'), ' style="width:33%;float:left;min-width:10px"'],
  [widthInPerc(4, 'width:50%'), ' style="float:left;width:50%"'],
  [widthInPerc(1), ' style=""'],
])('record %# is drawn', (drawn, expected) => {
  expect(String(drawn)).toBe(expected)
})

test('only a tab with chapters has their list', () => {
  const html = String(
    tab([
      { id: 'a', desc: 'A', sortable: true, chapters: [{ id: 'x' }] },
      { id: 'b', desc: 'B' },
    ]),
  )
  expect(html.match(/<ul id="chapters".*?>/g)).toEqual(['<ul id="chapters" class="sortable">'])
  expect(html).toMatch(/href="#b".*<div role="tabpanel" id="b"[^>]*><\/div>/s)
})

test('the footer names its buttons in the user’s language, and shows all else as text', () => {
  const next = { title: 'common.btn.pageNext', click: ['go'], classes: 'x', style: 'top:0' } as const
  const html = String(footer({ rightButtons: [next], infos: { customerNumber: '7', login: '<me>' } }))
  expect(html).toContain('<button type="button" class="btn32 x" title="Next" data-action="go">Next</button>')
  expect(html).toContain('<td><span>7 / &lt;me&gt;</span></td>')
})

test('what can not be drawn is an error', async () => {
  expect(() => tag({ tag: 'img src=x' })).toThrow('no name of an element')
  await expect(loadAndRender('nowhere', {})).rejects.toThrow('Unknown template nowhere')
})
