/** The work and the painting of a part in the Italian edition. */
import { markup, setMarkup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import type { DetailColumn, PositionDetails } from '../../dialog/italia/posInformation/tables.ts'
import type { Dvn } from '../../model/records.ts'
import { columnWidths as widths } from '../mixin/columnWidths.ts'
import { askToShow, okButton } from './information.ts'

/**
 * Also tells whether the dialog is already open.
 */
const dialogId = 'italiaInfoDialog'
/**
 * In pixels; a narrower window gives the dialog its whole width.
 */
const phoneWidth = 600

/**
 * A column is the name of the field in the server's rows, the message key of its caption, its
 * width and its alignment. This one, `description` and `time` are shared by both tables, so a
 * change here shows in both.
 */
const processNo: DetailColumn = [
  'processNo',
  'vehicleRepair.lbl.processNumber',
  widths.WIDTH_COL_PROCESSNUMBER,
  'center',
]
/**
 * Width and alignment may be left out.
 */
const description: DetailColumn = ['description', 'vehicleRepair.lbl.processName']
const time: DetailColumn = ['timeHours', 'vehicleRepair.lbl.workingTime', widths.WIDTH_COL_WORK_TIME, 'right']

/**
 * The order here is the order on the screen, from left to right.
 */
const workColumns: DetailColumn[] = [
  ['repairCode', 'vehicleRepair.lbl.repairCodeAbbr', widths.WIDTH_COL_REPAIRCODE, 'center'],
  processNo,
  ['jobNo', 'vehicleRepair.lbl.workingPositionNumber', widths.WIDTH_COL_PARTNUMBER, 'center'],
  description,
  ['workType', 'vehicleRepair.lbl.workingType', widths.WIDTH_COL_WORK_TYPE, 'center'],
  ['workLevel', 'vehicleRepair.lbl.workingLevel', widths.WIDTH_COL_WORK_LEVEL, 'center'],
  time,
]

/**
 * Stands apart from the work columns because lacquer rows have a level of their own and no job
 * number or type of work.
 */
const lacquerColumns: DetailColumn[] = [
  ['lacquerLevel', 'vehicleRepair.lbl.lacquerLevelAbbr', widths.WIDTH_COL_REPAIRCODE, 'center'],
  processNo,
  description,
  // The server spells it so.
  ['lacuqerLevelDesc', 'vehicleRepair.lbl.lacquerLevel', widths.WIDTH_COL_WORK_LEVEL, 'center'],
  time,
]

export async function showItalianTimes(componentName: string, action: string, dvn: Dvn): Promise<void> {
  // It brings the library of the grids, which the other dialogs don't need.
  const { showPositionDetails } = await import('../../dialog/italia/posInformation/tables.ts')
  // The request goes out once the module has loaded, so the answer can be drawn at once.
  askToShow<PositionDetails>({ componentName, action, dvn }, (details) => {
    // Two quick calls may both get an answer; the later one finds the dialog open and is dropped.
    if (document.getElementById(dialogId)) return
    // A window 1000 wide gives a dialog of 800, one of 500 a dialog of 500.
    zavInstance.createDlg(dialogId, document.createElement('div'), () => ({
      title: message('vehicleRepair.message.info.title'),
      width: (innerWidth < phoneWidth ? 1 : 0.8) * innerWidth,
      height: 400,
      buttons: { okButton },
      create(content) {
        showPositionDetails(content, details, lacquerColumns, workColumns)
        // Whether there is anything to show is known only after the drawing: if that left no
        // table, a message takes the place of the content.
        if (!content.querySelector('table'))
          setMarkup(content, markup`<p>${message('solvenra.message.noTimesOfPart')}</p>`)
      },
    }))
  })
}
