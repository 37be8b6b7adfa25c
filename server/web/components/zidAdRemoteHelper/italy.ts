/** What the dialogs of the Italian result ask. */
import type { PositionDetails } from '../../../../www/zod/zaziduvarureriv/dialog/italia/posInformation/tables.ts'
import type { WorkLogicData } from '../../../../www/zod/zaziduvarureriv/dialog/italia/workLogicDialog/rules.ts'
import { italianCalculationOf } from '../../../calculation/calculate.ts'
import { levelText } from '../../../calculation/italy/result.ts'
import { tradeOf, trades, type ItalianRow } from '../../../calculation/italy/rows.ts'
import { workLogicDataOf } from '../../../calculation/italy/workLogic.ts'
import { lacquerRow } from '../../../calculation/result/positions.ts'
import { writerFor, type Writer } from '../../../calculation/result/writer.ts'
import { contractOf, type Component, type WebCall } from '../../call.ts'
import { textIn } from '../../../language.ts'

/** One for each of the row's times but that of the painting. A time that was only typed into the result has no repair code. */
const workRowsOf = ({ dvn, name, positions, times, levels }: ItalianRow, writer: Writer) =>
  trades
    .filter((trade) => trade !== 'VE' && times[trade])
    .map((trade) => {
      const own = positions.filter((position) => tradeOf({ position, paintHours: 0 }) === trade)
      const repairCode = own.map((position) => position.repairCode).join('')
      return {
        repairCode,
        processNo: String(dvn),
        jobNo: repairCode && `${dvn} ${repairCode}`,
        description: textIn(writer.language, name),
        workType: trade,
        workLevel: levelText(levels[trade], writer),
        ...writer.time(times[trade]),
      }
    })

/** The times are those that count. They are hours, and know no paint method. */
export function readItaliaPositionDetails(call: WebCall): PositionDetails {
  const contract = contractOf(call)
  const [dvn, writer] = [Number(call.parameters.get('dvn')), writerFor(contract, call.language)]
  const { rows, lines } = italianCalculationOf(contract)
  const work = rows.filter((row) => row.dvn === dvn).flatMap((row) => workRowsOf(row, writer))
  const painting = lines.filter(({ position, paintHours }) => paintHours && Number(position.processNumber) === dvn)
  // The pages around the part selection read the level's name in another spelling than the Italian result.
  const paintRows = painting
    .map((line) => lacquerRow(line, writer))
    .map((row) => ({ ...row, lacuqerLevelDesc: row.lacquerLevelDesc }))
  return {
    work: { _show: work.length > 0, Hours: { listData: work } },
    lacquer: { EuroLacquer: { Hours: { listData: paintRows } } },
  }
}

export const italianActions: Component = {
  readItaliaPositionDetails,
  getItaliaWorkLogicData: (call): WorkLogicData => workLogicDataOf(contractOf(call), call.language),
}
