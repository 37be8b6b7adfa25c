import type { ContentTable, CustomTableLayout } from 'pdfmake/interfaces.js'
import { expect, test } from 'vitest'
import { writePdf } from './document.ts'
import { markupContent } from './markup.ts'
import { readPdf } from './testing/readPdf.ts'

test.each([
  ['<p>A &amp; B &#60;i&#x3e; <strong>bold</strong> 1 < 2</p>', 'A & B <i> bold 1 < 2'],
  ['<ol><li>one</li><li>two<ul><li>inner</li></ul></li></ol>', /one.*two.*inner/],
  ['<table><tr><td colspan="2">a</td><td rowspan="9">b</td></tr><tr><td>c</td></tr><tr></tr></table>', 'a b c'],
  ['<table></table><ul></ul></b><p title="a > b">open <em>end', 'open end'],
  ['<script>run()</script><!-- note -->seen<style>p {}</style>', 'seen'],
  ['<img src="http://localhost:1/a.png" alt="Door"><img src="/etc/hosts">', 'Door'],
  [`${'<div>'.repeat(5000)}deep`, 'deep'],
])('letter %# gets on paper with all its words, and nothing else', async (markup, words) => {
  const sections = [{ title: 'Title', content: [markupContent(markup)] }]
  const [sheet] = await readPdf(await writePdf({ language: 'en', sender: 'Sender', reference: '', sections }))
  const text = /^Title (.*) Sender/.exec(sheet!)![1]
  expect(text).toEqual(typeof words === 'string' ? words : expect.stringMatching(words))
})

test("the editor's four lines and two cell borders each look different on paper", () => {
  const lines = ['solid', 'dotted', 'dashed', 'double'].map((style) =>
    JSON.stringify(markupContent(`<div class="qv-horizontal-separator" style="border-style: ${style}"></div>`)),
  )
  expect(new Set(lines).size).toBe(4)

  const cells = '<td style="border: 2px solid #000">a</td><td style="border: 1px solid #000">b</td><td>c</td>'
  const { stack } = markupContent(`<table><tr>${cells}</tr></table>`) as { stack: ContentTable[] }
  const { vLineWidth } = stack[0]!.layout as CustomTableLayout
  expect([0, 1, 2, 3].map((line) => vLineWidth!(line, stack[0]!))).toEqual([1.5, 1.5, 0.75, 0.5])
})

test('what the editor has indented is indented on paper, in lists too', () => {
  const indented = 'style="margin-left: 40px"'
  const content = markupContent(`<ul><li ${indented}>a</li></ul><p ${indented}>b</p>`)
  expect(content).toMatchObject({ stack: [{ ul: [{ marginLeft: 30 }] }, { margin: [30, 0, 0, 8] }] })
})
