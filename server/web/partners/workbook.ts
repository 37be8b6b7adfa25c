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

/** Of elements that are never inside one of their own kind. */
const elementsIn = (xml: string, name: string): { attributes: string; content: string }[] =>
  [...xml.matchAll(new RegExp(`<${name}\\b([^>]*?)(?:/>|>(.*?)</${name}>)`, 'gs'))].map(
    ([, attributes = '', content = '']) => ({ attributes, content }),
  )

const textIn = (xml: string, name: string): string =>
  elementsIn(xml, name)
    .map(({ content }) => content)
    .join('')

/** The cells of the first sheet as they are written, with entities unresolved. Null for a file that is no workbook. */
export function readWorkbook(file: Buffer): (string | undefined)[][] | null {
  let [sheet, strings]: (string | undefined)[] = []
  try {
    sheet = unzip(file, sheetPath)
    // A spreadsheet program moves the texts there when it saves.
    strings = unzip(file, 'xl/sharedStrings.xml')
  } catch {
    return null
  }
  if (!sheet) return null
  const shared = elementsIn(strings ?? '', 'si').map(({ content }) => textIn(content, 't'))
  return elementsIn(sheet, 'row').map((row) => {
    const cells: (string | undefined)[] = []
    for (const { attributes, content } of elementsIn(row.content, 'c')) {
      const column = columns.indexOf(/\br="([A-Z])\d/.exec(attributes)?.[1] ?? '?')
      const value = textIn(content, 'v') || textIn(content, 't')
      if (column >= 0) cells[column] = attributes.includes('t="s"') ? shared[Number(value)] : value
    }
    return cells
  })
}
