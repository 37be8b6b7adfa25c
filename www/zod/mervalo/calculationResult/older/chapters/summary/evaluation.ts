/*
 * Adds the evaluation to the summary table: a title, then either an error or the judgement with
 * its traffic light, then a space. evaluationGroups is the entry point and returns complete table
 * bodies, so its result must be placed directly in a table. The judgement consists of three rows
 * that share the cell with the light.
 */
import { markup, type Markup, type MarkupValue } from '../../../../../global/markup.ts'
import { fileAddress } from '../../../../../global/staticRoots.ts'
import { message } from '../../../../../global/zavInstance.ts'
import type { SummaryRecord } from './records.ts'
import { addSpace, addSumHeader, labelCell, tableRow, valueCell } from './rows.ts'

/**
 * The position is the warning level, so the order must not change: level 1 gives
 * traffic_yellow.svg.
 */
const colours = ['green', 'yellow', 'red']

function trafficLight({ summaryEvalWarnLevel: light }: SummaryRecord): MarkupValue {
  // Tests the object and not the level, because level 0 is a valid one and means green.
  if (!light) return undefined
  const address = fileAddress(`zaziduvarureriv/img/evaluation/traffic_${colours[light.level]}.svg`)
  return markup`<img id="imgWarnLevel" src="${address}" alt="${light.desc}" width="45" height="60">`
}

/**
 * The cell with the light spans all three rows and is therefore written in the first only. There
 * the columns add up as 3 + 1 + 1 = 5; the other two rows leave its place free. Without a warning
 * level the cell stays, but empty.
 */
const judgement = (summary: SummaryRecord): Markup[] => [
  tableRow(
    labelCell(summary.summaryEvalValueText, 3),
    markup`<td rowspan="3" class="summaryValue">${trafficLight(summary)}</td>`,
    valueCell(summary.summaryEvalValue),
  ),
  tableRow(
    labelCell(message('vehicleRepair.lbl.calculationResultPageEvalDifference'), 3),
    valueCell(summary.summaryEvalDifference),
  ),
  tableRow(
    labelCell(markup`<span id="spnEvalWarnDescription">${summary.summaryEvalWarnLevel?.desc}</span>`, 3),
    valueCell(null),
  ),
]

/** In groups of rows of their own, since the status panel repeats the judgement. */
export function evaluationGroups(summary: SummaryRecord): MarkupValue {
  // Decided by the flag alone; a record that has values but no flag shows nothing.
  if (!summary.hasSummaryEvalBlock) return undefined
  const title = message('vehicleRepair.lbl.calculationResultPageEvalTitle')
  const error = markup`<div id="divEvalResultError">${summary.summaryEvalError}</div>`
  return [
    markup`<tbody>${addSumHeader(markup`<div id="divEvalResultTitle" class="summaryItemTitelLevel0">${title}</div>`)}</tbody>`,
    summary.summaryEvalError
      ? markup`<tbody>${tableRow(labelCell(error, 5))}</tbody>`
      : markup`<tbody id="tblEvalResult">${judgement(summary)}</tbody>`,
    markup`<tbody>${addSpace()}</tbody>`,
  ]
}
