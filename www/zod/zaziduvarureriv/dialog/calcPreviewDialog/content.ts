/** Which blocks of a result the preview shows, in which order and with which columns. */
import type { ResultBlock, ResultTree } from '../../../calcResult/model/records.ts'
import { message } from '../../../global/zavInstance.ts'
import type { Maybe } from '../../model/records.ts'
import { calcResultHelper as helper } from '../../util/calcResultHelper.ts'
import { childOf, shown } from '../../util/calcResultHelper/blocks.ts'

/** How the titles before a table are drawn. */
const [none, main, sub] = [null, true, false]

/**
 * The column lists build on each other, and their order is the order of the columns: job gives
 * repairCode, processNo, jobNo, description.
 */
const position = ['repairCode', 'processNo']
const part = [...position, 'partNo', 'description']
const job = [...position, 'jobNo', 'description']
const named = [...position, 'description']
const wear = ['wearPercent', 'wearApplied']
const amount = ['description', 'total']
const corrected = ['total', 'percent', 'totalCorrected']

/** Draws the blocks of one result into one container. A block is named by its path, such as "Work.Common.Hours". */
function penOf(element: Element, tree: ResultTree) {
  // Walks down one name at a time: "Work.Common.Hours" asks the tree for Work, that for Common,
  // and that for Hours. A missing step has to pass through childOf as an empty value, so callers
  // may name blocks that a result lacks.
  const at = (path: string): Maybe<ResultBlock> => path.split('.').reduce<Maybe<ResultBlock>>(childOf, tree)
  // The path without its dots names the table, so "Parts.CommonWithWear" becomes
  // "PartsCommonWithWear". Two paths that differ in their dots alone would share a name.
  const table = (path: string, fields: string[], titles: boolean | null): void =>
    helper.addBlockTable(element, path.replaceAll('.', ''), at(path), fields, { mainTitle: titles })
  return {
    element,
    at,
    table,
    // Stricter than at(): the block also has to pass shown(), not merely exist.
    isShown: (path: string): boolean => shown(at(path)) !== null,
    title: (path: string): void => helper.addBlockTitle(element, at(path)?.lblBlockTitle, main),
    subBlockTitle: (path: string, isMain: boolean): void =>
      helper.addBlockTitle(element, at(path)?.lblSubBlockTitle, isMain),
    ownTitles: (path: string): void => helper.addBlockTitles(element, at(path)),
    text: (path: string, member: string): void => helper.addBlockText(element, at(path)?.[member] as Maybe<string>),
    /** The table in hours and that in units, with the time as their last column. */
    timed(start: string, fields: string[], titles: boolean | null): void {
      // The start is joined as it stands, so its last dot matters. "Work.Common." leads to the
      // block "Work.Common.Hours" with the column timeHours, while "Work.HailPrePress.WithDents"
      // leads to "Work.HailPrePress.WithDentsHours".
      for (const system of ['Hours', 'Units']) table(start + system, [...fields, `time${system}`], titles)
    },
  }
}

/**
 * A section draws its part of the page through the pen and decides for itself whether there is
 * anything to draw.
 */
type Section = (pen: ReturnType<typeof penOf>) => void

/**
 * Parts with wear show the wear columns in place of amount and total. The first table goes without
 * a title of its own, as the section's title stands right above it.
 */
const parts: Section = ({ at, title, table }) => {
  if (!at('Parts')) return
  const fields = [...part, 'amount', 'pricePerUnit', 'total']
  title('Parts')
  table('Parts.Common', fields, none)
  table('Parts.CommonWithWear', [...part, 'pricePerUnit', ...wear], sub)
  table('Parts.Maintenance', fields, sub)
  table('Parts.Hail', fields, sub)
}

const additionalCosts: Section = ({ at, title, table }) => {
  if (!at('AdditionalCosts')) return
  title('AdditionalCosts')
  table('AdditionalCosts.Common', [...part, 'total'], none)
  table('AdditionalCosts.CommonWithWear', [...part, ...wear], none)
  table('AdditionalCosts.Maintenance', [...part, 'total'], sub)
  table('AdditionalCosts.Hail', [...part, 'total'], sub)
}

/**
 * Each kind of work is tried in turn under its own titles; at() finds nothing for the kinds that a
 * result lacks.
 */
const work: Section = ({ at, title, ownTitles, table, timed }) => {
  if (!at('Work')) return
  title('Work')
  timed('Work.Common.', [...job, 'workType', 'workLevel'], none)
  ownTitles('Work.Maintenance')
  timed('Work.Maintenance.', [...job, 'workType', 'workLevel'], sub)
  ownTitles('Work.HailPrePress')
  timed('Work.HailPrePress.WithDents', [...job, 'dentsCount'], sub)
  timed('Work.HailPrePress.WithoutDents', job, sub)
  ownTitles('Work.HailGerComm')
  // These two tables have no time column. The time follows in the two sums below, which are drawn
  // in hours and in units.
  table('Work.HailGerComm.WithDents', [...job, 'dentsCount'], sub)
  table('Work.HailGerComm.WithoutDents', job, sub)
  timed('Work.HailGerComm.SumWithDents', ['description', 'dentsCount'], sub)
  timed('Work.HailGerComm.SumWithoutDents', ['description'], sub)
  timed('Work.HailBvat.WithDents', [...named, 'dentsCount'], sub)
  timed('Work.HailBvat.WithoutDents', named, sub)
}

/**
 * Spot repair has to stay last, because the section ends early where that block is not shown.
 */
const lacquer: Section = ({ element, at, isShown, title, subBlockTitle, timed }) => {
  if (!isShown('Lacquer')) return
  title('Lacquer')
  helper.addLacquerPositionsForOffline(element, 'Lacquer', at('Lacquer'), sub)
  // Hail has its own name here, so that its tables are kept apart from those of the ordinary
  // paint. A block that is not to be shown is handed over as null.
  helper.addLacquerPositionsForOffline(element, 'LacquerHail', shown(at('Lacquer.HailPrePress')), sub)
  if (!isShown('Lacquer.SpotRepair')) return
  subBlockTitle('Lacquer.SpotRepair', sub)
  timed('Lacquer.SpotRepair.', named, sub)
}

const surcharges: Section = ({ table }) => table('SurchargesAndDiscounts', [...named, 'total'], main)

const summary: Section = ({ isShown, subBlockTitle, table, text }) => {
  if (!isShown('Summary')) return
  // Takes a start like timed() does, but the units come first and carry the hours as well.
  // "Summary.Work." leads to "Summary.Work.Units", "Summary.Lacquer.Work" to
  // "Summary.Lacquer.WorkUnits".
  const wages = (start: string): void => {
    table(`${start}Units`, ['description', 'timeUnits', 'timeHours', 'wagePerHour', 'total'], sub)
    table(`${start}Hours`, ['description', 'timeHours', 'wagePerHour', 'total'], sub)
  }
  table('Summary.Parts', amount, main)
  table('Summary.AdditionalCosts', amount, main)
  if (isShown('Summary.Work')) {
    subBlockTitle('Summary.Work', main)
    wages('Summary.Work.')
    // The note on converting units comes from the Common block at the top of the tree, not from
    // the summary, and appears only below wages that are shown.
    text('Common', 'condUnitConversionWork')
  }
  if (isShown('Summary.Lacquer')) {
    subBlockTitle('Summary.Lacquer', main)
    wages('Summary.Lacquer.Work')
    table('Summary.Lacquer.Material', ['description', 'amount', 'pricePerUnit', 'total'], sub)
    table('Summary.Lacquer.Totals', amount, sub)
    text('Common', 'condUnitConversionLacquer')
  }
  for (const name of ['SurchargesDiscounts', 'Totals', 'Valuation', 'Wear']) table(`Summary.${name}`, amount, main)
}

/**
 * The keys are block names at the top of the tree, and their order is the order on the page.
 */
const deductionFields = {
  Discounts: [...named, ...corrected],
  DiscountsQuinto: [...named, 'discountType', ...corrected],
  DeductibleParts: [...part, 'discountType', ...corrected],
}

const deductions: Section = ({ element, at, isShown, table }) => {
  for (const [name, fields] of Object.entries(deductionFields)) {
    table(name, fields, main)
    // The sum belongs right below its own table, and is left out with a block that is not shown.
    // The check also guarantees the block that the call needs.
    if (isShown(name)) helper.addTotalSumTable(element, at(name)!)
  }
  table('SummaryAdjustments', ['description', 'totalNet', 'totalVat', 'totalGross'], main)
}

/**
 * Work and paint of the risks have no boxes; the deselect column stands in the parts table alone.
 */
const risks: Section = ({ element, at, isShown, title, subBlockTitle, table, text }) => {
  if (!isShown('RiskExtension')) return
  title('RiskExtension')
  text('RiskExtension', 'condNote')
  table('RiskExtension.Parts', ['deselect', ...named, 'total'], sub)
  // Asks the page itself whether a box was drawn, so it has to follow the parts table. Where no
  // part can be taken, the hint would explain boxes that are not there.
  if (element.querySelector('[role="checkbox"]'))
    helper.addBlockText(element, message('zozavarudu.lbl.calcPreview.riskHint'))
  table('RiskExtension.Work', [...named, 'total'], sub)
  if (!isShown('RiskExtension.Lacquer')) return
  subBlockTitle('RiskExtension.Lacquer', main)
  helper.addLacquerPositions(element, 'RiskLacquer', at('RiskExtension.Lacquer'), main)
}

const protocolTips: Section = ({ element, at, subBlockTitle }) => {
  const block = shown(at('ProtocolTips'))
  if (!block) return
  subBlockTitle('ProtocolTips', main)
  // The tips are rows of a child block, which gets the heading of its one column from the parent's
  // subtitle.
  const headings = { lblProtocolTips: block.lblSubBlockTitle }
  helper.addBlockTable(element, 'ProtocolTips', childOf(block, 'ProtocolTipsItem'), ['protocolTips'], {
    mainTitle: sub,
    lblBlock: headings,
  })
}

/**
 * The order here is the order on the page. The preview opens scrolled to its end, so what stands
 * last is seen first.
 */
const sections = [parts, additionalCosts, work, lacquer, surcharges, summary, deductions, risks, protocolTips]

/**
 * Appends to what the element holds already. Messages that belong below the result have to be
 * added after this call.
 */
export function addResult(element: Element, tree: ResultTree): void {
  const pen = penOf(element, tree)
  for (const section of sections) section(pen)
}
