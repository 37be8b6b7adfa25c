/** A workbook of one sheet with texts and numbers. */
import { escape } from '../../escape.ts'
import { unzip, zip } from './zip.ts'

export const workbookType = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

const schemas = 'http://schemas.openxmlformats.org'
const main = `${schemas}/spreadsheetml/2006/main`
const relations = `${schemas}/officeDocument/2006/relationships`
const sheetPath = 'xl/worksheets/sheet1.xml'
const columns = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ'

const relation = (kind: string, target: string): string =>
  `<Relationships xmlns="${schemas}/package/2006/relationships"><Relationship Id="rId1" Type="${relations}/${kind}" Target="${target}"/></Relationships>`

const contentTypes = `<Types xmlns="${schemas}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/xl/workbook.xml" ContentType="${workbookType}.main+xml"/><Override PartName="/${sheetPath}" ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.worksheet+xml"/></Types>`

const cell = (value: string | number, place: string): string =>
  typeof value === 'number'
    ? `<c r="${place}"><v>${value}</v></c>`
    : `<c r="${place}" t="inlineStr"><is><t>${escape(value)}</t></is></c>`

export function writeWorkbook(rows: readonly (readonly (string | number)[])[]): Buffer {
  const data = rows.map(
    (row, index) =>
      `<row r="${index + 1}">${row.map((value, at) => cell(value, `${columns[at]}${index + 1}`)).join('')}</row>`,
  )
  return zip({
    '[Content_Types].xml': contentTypes,
    '_rels/.rels': relation('officeDocument', 'xl/workbook.xml'),
    'xl/workbook.xml': `<workbook xmlns="${main}" xmlns:r="${relations}"><sheets><sheet name="1" sheetId="1" r:id="rId1"/></sheets></workbook>`,
    'xl/_rels/workbook.xml.rels': relation('worksheet', 'worksheets/sheet1.xml'),
    [sheetPath]: `<worksheet xmlns="${main}"><cols><col min="1" max="${columns.length}" width="22" customWidth="1"/></cols><sheetData>${data.join('')}</sheetData></worksheet>`,
  })
}

/** Some programs write each name with a prefix, such as "x:row". */
const prefix = String.raw`(?:[\w.-]+:)?`

/** Of elements that are never inside one of their own kind. */
const elementsIn = (xml: string, name: string): { attributes: string; content: string }[] =>
  [...xml.matchAll(new RegExp(`<${prefix}${name}(?=[\\s/>])([^>]*?)(?:/>|>(.*?)</${prefix}${name}\\s*>)`, 'gs'))].map(
    ([, attributes = '', content = '']) => ({ attributes, content }),
  )

const textIn = (xml: string, name: string): string =>
  elementsIn(xml, name)
    .map(({ content }) => content)
    .join('')

/** "A" is 0, and "AA" follows "Z". */
const columnOf = (letters: string): number =>
  [...letters].reduce((all, letter) => all * columns.length + columns.indexOf(letter) + 1, 0) - 1

/** A number only where the workbook has one: one that somebody has typed as a text may be written in any notation. */
type Cell = string | number | undefined

/** The cells of the first sheet, with entities unresolved in texts. Null for a file that is no workbook. */
export function readWorkbook(file: Buffer): Cell[][] | null {
  let [sheet, strings]: (string | undefined)[] = []
  try {
    // Some programs give the first sheet no number.
    sheet = unzip(file, sheetPath) ?? unzip(file, 'xl/worksheets/sheet.xml')
    // A spreadsheet program moves the texts there when it saves.
    strings = unzip(file, 'xl/sharedStrings.xml')
  } catch {
    return null
  }
  if (!sheet) return null
  const shared = elementsIn(strings ?? '', 'si').map(({ content }) => textIn(content, 't'))
  return elementsIn(sheet, 'row').map((row) => {
    const cells: Cell[] = []
    let column = -1
    for (const { attributes, content } of elementsIn(row.content, 'c')) {
      // A cell that doesn't name its place follows the one before it.
      const place = /\sr=["']([A-Z]+)\d/.exec(attributes)?.[1]
      column = place ? columnOf(place) : column + 1
      const kind = /\st=["'](\w+)["']/.exec(attributes)?.[1] ?? 'n'
      const value = textIn(content, 'v') || textIn(content, 't')
      if (column >= columns.length) continue
      cells[column] = kind === 's' ? shared[Number(value)] : kind === 'n' && value ? Number(value) : value
    }
    return cells
  })
}
