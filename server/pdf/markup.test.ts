/*
 * Checks how the markup of letters comes out on paper, in two ways. One writes a whole PDF with
 * `writePdf` and reads its words back with `readPdf`, which shows what really gets onto the sheet.
 * The other looks at the content that `markupContent` returns, where lines, colours, indents and
 * border widths can be compared without a PDF. `lineIn` and `runsIn` flatten that nested content
 * into lines and into pieces of text, so that the expectations don't depend on how deep the blocks
 * lie.
 */
import type { ContentTable, CustomTableLayout } from 'pdfmake/interfaces.js'
import { expect, test } from 'vitest'
import { writePdf } from './document.ts'
import { colours } from './look.ts'
import { markupContent } from './markup.ts'
import { readPdf } from './testing/readPdf.ts'

// A string must equal the words of the letter exactly, whereas a pattern serves where the marks of
// a list come between the words. No picture lookup is passed, so a picture can show nothing but
// its alt text.
test.each([
  ['<p>A &amp; B &#60;i&#x3e; <strong>bold</strong> 1 < 2</p>', 'A & B <i> bold 1 < 2'],
  ['<ol><li>one</li><li>two<ul><li>inner</li></ul></li></ol>', /one.*two.*inner/],
  ['<table><tr><td colspan="2">a</td><td rowspan="9">b</td></tr><tr><td>c</td></tr><tr></tr></table>', 'a b c'],
  ['<table></table><ul></ul></b><p title="a > b">open <em>end', 'open end'],
  ['<script>run()</script><!-- note -->seen<style>p {}</style>', 'seen'],
  // Hidden lines of mails and rows of spreadsheets.
  [
    '<p>a<i style="display:none">b</i></p><table><tr style="color:red; DISPLAY: none!important"><td>c</td></tr><tr><td>d</td></tr></table>',
    'a d',
  ],
  [
    `<p>a<b hidden="">b</b><b style="clip: rect(0px, 0px, 0px, 0px)">c</b><b style="opacity:0">d</b></p>
      <p style="visibility:hidden">e<i style="font-size:0">f<b style="visibility:visible; font-size:9pt">g</b></i></p>`,
    'a g',
  ],
  [
    '<i style="max-height:0; overflow:hidden">a</i><i style="clip-path: inset(50%)">b</i><i style="width:1px">c</i>',
    'c',
  ],
  ['<table><tr><td style="width:1px; overflow:hidden">56 €</td></tr></table>', '56 €'],
  ['<img src="http://localhost:1/a.png" alt="Door"><img src="/etc/hosts">', 'Door'],
  [`${'<div>'.repeat(5000)}deep`, 'deep'],
  // As word processors write it; each number follows its line.
  ['<ol>\n<li>Bumper</li><ol type=a><li>cover</li></ol><li>Lamp</li></ol>', 'Bumper 1. cover a. Lamp 2.'],
  ['<ol reversed><li>a</li><li>b</li></ol><ol reversed start="1"><li>c</li><li>d</li></ol>', 'a 2. b 1. c 1. d 0.'],
  ['<ol style="list-style: none"><li>a</li></ol><ol style="list-style: lower-roman outside"><li>b</li></ol>', 'a b i.'],
  ['<ol start="3"><li>c</li><li value="7">g</li>text<li>h</li></ol>', 'c 3. g 7. text h 8.'],
  ['<p><![if !supportLists]><span style="font:7pt Symbol">·<i face="Arial">·</i></span><![endif]>a §</p>', '• · a §'],
  [`<p style='font-family:"Wingdings 2", serif'>—<font face="Segoe UI Symbol">—</font></p>`, '●—'],
  [
    '<table><tr><td>Kotflügelverbreiterung</td><td>Rad</td><td></td><td></td></tr></table>',
    'Kotflügelverbreiterung Rad',
  ],
])('letter %# gets on paper with all its words, and nothing else', async (markup, words) => {
  const sections = [{ title: 'Title', content: [markupContent(markup)] }]
  const [sheet] = await readPdf(await writePdf({ language: 'en', sender: 'Sender', reference: '', sections }))
  // The title comes first and the sender after the content, so whatever is read between them
  // belongs to the letter.
  const text = /^Title (.*) Sender/.exec(sheet!)![1]
  expect(text).toEqual(typeof words === 'string' ? words : expect.stringMatching(words))
})

/**
 * Goes down through stacks and gives one string for a block of text, its pieces joined. A table
 * becomes a mere marker, since its place among the lines is what counts here.
 */
const lineIn = (content: unknown): string[] => {
  if (Array.isArray(content)) return content.flatMap(lineIn)
  const { stack, text, table } = content as { stack?: unknown[]; text?: string | { text: string }[]; table?: unknown }
  if (table) return ['(table)']
  if (stack) return lineIn(stack)
  // Text that is a plain string, such as the blank that stands for an empty line, is left out.
  return typeof text === 'object'
    ? [
        text
          .map((run) => run.text)
          .join('')
          .trim(),
      ]
    : []
}

test.each([
  ['<dl><dt>days: <b>3</b></dt><dd>100 € a day</dd></dl>', ['days: 3', '100\u00a0€ a day']],
  ['<section>a</section><address>b</address>c<figure>d<figcaption>e</figcaption></figure>', ['a', 'b', 'c', 'd', 'e']],
  ['<span style="display:block">a</span><i style="display: flex">b</i>', ['a', 'b']],
  ['<div style="display: flex"><b>days: 3</b><span>100 <i>€</i> a day</span></div>', ['days: 3', '100 € a day']],
  ['<p><span style="display:inline-block">a</span><div style="display:inline">b</div>c', ['abc']],
  ['<table><caption>a</caption><tr><td>b</td></tr></table>c', ['a', '(table)', 'c']],
])('%s has its own lines on paper as on the page', (markup, lines) => {
  expect(lineIn(markupContent(markup))).toEqual(lines)
})

test('cells and letters have the colours of the page', () => {
  // The line end before the font tag is wanted: it becomes a blank piece of its own, which is the
  // empty object in the last expectation.
  const markup = `<table style="background: #036 none; color: white"><tr><td>a</td><td bgcolor="yellow">
    <font color="red">b</font></td></tr><tr style="background-color: rgb(0, 9, 0)"><td>c</td></tr></table>`
  const { stack } = markupContent(markup) as { stack: ContentTable[] }
  const [[a, b], [c]] = stack[0]!.table.body as [[object, object], [object]]
  // The first cell has its fill from the table, the second from itself and the third from its row,
  // so the nearest background wins.
  expect([a, b, c]).toMatchObject([{ fillColor: '#036' }, { fillColor: 'yellow' }, { fillColor: '#000900' }])
  expect(runsIn([a, b, c])).toMatchObject([{ color: 'white' }, {}, { text: 'b', color: 'red' }, { color: 'white' }])
})

test.each([
  ['background: rgba(0, 51, 102, 0.8)', { color: 'white', background: '#335c85' }],
  ['background-color: darkred !important', { color: 'white', background: 'darkred' }],
  ['background: 0 0 #036', { color: 'white', background: '#036' }],
  ['background: linear-gradient(90deg, red, blue)', { color: colours.text }],
  ['background-image: url(a.png); background-color: rgba(0, 0, 0, 0)', { color: colours.text }],
  ['background-color: oklch(50% 0.2 250)', { color: colours.text }],
  ['background: transparent', { color: 'white' }],
])('white letters with "%s" are read on paper as on the page', (style, look) => {
  const [run] = runsIn(markupContent(`<p style="${style}"><b style="color: white">56 €</b></p>`))
  // With `toEqual` a background that should not be there fails too, so the rows without one prove
  // its absence.
  expect(run).toEqual({ text: '56\u00a0€', bold: true, ...look })
})

test('no amount breaks in a table, however many there are and however large they were written', async () => {
  const row = (count: number, style: string) =>
    `<table><tr><td>Part and its name</td>${`<td style="${style}">11.234,56 €</td>`.repeat(count)}</tr></table>`
  // Nine amounts in the first table and five large, bold ones in the second make the fourteen that
  // are counted below.
  const content = [markupContent(row(9, '') + row(5, 'font-size: 16px; font-weight: bold'))]
  const [sheet] = await readPdf(
    await writePdf({ language: 'en', sender: '', reference: '', sections: [{ title: '', content }] }),
  )
  expect(sheet!.match(/11\.234,56 €/g)).toHaveLength(14)
})

test("the editor's four lines and two cell borders each look different on paper", () => {
  // As strings the contents can be put in a set, where two styles drawn alike would fall together
  // and make it smaller than four.
  const lines = ['solid', 'dotted', 'dashed', 'double'].map((style) =>
    JSON.stringify(markupContent(`<div class="qv-horizontal-separator" style="border-style: ${style}"></div>`)),
  )
  expect(new Set(lines).size).toBe(4)

  const cells = '<td style="border: 2px solid #000">a</td><td style="border: 1px solid #000">b</td><td>c</td>'
  const { stack } = markupContent(`<table><tr>${cells}</tr></table>`) as { stack: ContentTable[] }
  const { vLineWidth } = stack[0]!.layout as CustomTableLayout
  // Four lines enclose three cells. 2px are 1.5 points and 1px is 0.75; the line between the first
  // two cells takes the stronger, and the last, beside a cell without a border, the least width of
  // 0.5.
  expect([0, 1, 2, 3].map((line) => vLineWidth!(line, stack[0]!))).toEqual([1.5, 1.5, 0.75, 0.5])
})

test('what the editor has indented is indented on paper, in lists too', () => {
  const indented = 'style="margin-left: 40px"'
  const content = markupContent(`<ul><li ${indented}>a</li></ul><p ${indented}>b</p>`)
  // 40px are 30 points. An item of a list carries them itself, a paragraph in its margin, whose
  // last number is the usual gap below.
  expect(content).toMatchObject({ stack: [{ ul: [{ marginLeft: 30 }] }, { margin: [30, 0, 0, 8] }] })
})

/** The texts of a letter, each with how it differs from its neighbours. */
const runsIn = (content: unknown): unknown[] => {
  if (Array.isArray(content)) return content.flatMap(runsIn)
  const { stack, text } = content as { stack?: unknown[]; text?: unknown }
  // Text given as a plain string has no pieces to compare and adds nothing.
  return stack ? runsIn(stack) : Array.isArray(text) ? text : []
}

test('a style gives emphasis, and takes away that of the tag around it', () => {
  const markup = `<b style="font-weight:normal">a<span style="font-weight:700; font-style:italic">b</span></b>
    <strong>c<span style="font-weight: 400; color: red">d</span></strong>
    <span style="font: italic bold 12pt Arial">e</span>`
  // Blanks between the tags are pieces too and are filtered out first. `bold: false` has to be
  // there in so many words, as a missing key would not undo the tag around it.
  expect(runsIn(markupContent(markup)).filter((run) => (run as { text: string }).text.trim())).toEqual([
    { text: 'a', bold: false },
    { text: 'b', bold: true, italics: true },
    { text: 'c', bold: true },
    { text: 'd', bold: false, color: 'red' },
    { text: 'e', bold: true, italics: true },
  ])
})

// The same length in five notations: 48px × 0.75 = 36 points, and 1.27cm or 12.7mm are half an
// inch. With four values the left margin is the last, with two it is the second.
test.each(['margin-left:.5in', 'margin-left: 36.0pt', 'margin-left:1.27cm', 'margin:0 0 0 48px', 'margin:0 12.7mm'])(
  '"%s" indents half an inch',
  (style) => {
    const { stack } = markupContent(`<p style="${style}">a</p>`) as { stack: { margin: number[] }[] }
    expect(stack[0]!.margin[0]).toBeCloseTo(36)
  },
)
