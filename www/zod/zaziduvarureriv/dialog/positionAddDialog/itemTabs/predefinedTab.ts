/*
 * Supplies itemTab with what it needs for a tab of manual position templates: the rows, their
 * grouping by category, the columns and the way from a template to a repair position. The repair
 * code decides about the money on both paths, since painting codes take the lacquer price in the
 * material column as well as in the new position.
 */
import { inputTypes } from '../../../enum/inputTypes.ts'
import { configurationData, type ManualPosition } from '../../../model/configurationData.ts'
import type { RepairPosition } from '../../../model/records.ts'
import { dataTableHelper } from '../../../util/dataTableHelper.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { codeColumn, itemTab, nameColumn, newPosition } from './itemTab.ts'

const isPainting = ({ rc }: ManualPosition): boolean => rc === 'L' || rc === 'M'

/**
 * A price of zero or none falls through to the flat rate, and then to null: code L with
 * priceLacquer 0 and flatRate 40 renders 40.
 */
const renderManSelMaterial = (_: unknown, purpose: string, template: ManualPosition) =>
  dataTableHelper.renderCurrency(
    (isPainting(template) ? template.priceLacquer : template.price) || template.flatRate || null,
    purpose,
  )

function positionOf(template: ManualPosition): RepairPosition {
  // The template's own number would pass for the server's key of the position.
  const { lnr: _, ...members } = template
  // The template's members come last and win over the values derived above them: with worktime 12
  // and an own time of 10, the time passed on is 10.
  return newPosition(template, {
    processName: template.desc,
    time: template.worktime,
    ...(template.flatRate ? { price: template.flatRate } : {}),
    ...(isPainting(template) && template.priceLacquer
      ? { lacquerMaterial: template.priceLacquer, isPaintedArea: false }
      : {}),
    ...members,
  })
}

const figure = { width: '50px', className: 'dt-right' }

/** The company's templates for manual positions. */
export const predefinedTab = itemTab<ManualPosition>({
  prefix: 'manSel',
  name: 'MaS',
  type: inputTypes.MANUAL,
  items: () => configurationData.manualPositions,
  groups: { id: 'addManGroup', createSelection: inputHelper.createManGroupSelection, of: ({ category }) => category },
  orderOfButtons: [0, 2, 1],
  columns: [
    [codeColumn, [1, 2]],
    [nameColumn, [2, 1]],
    [{ ...figure, data: 'time', title: 'vehicleRepair.lbl.time', render: dataTableHelper.renderTime }, [3, 2, 1]],
    [{ ...figure, data: null, title: 'vehicleRepair.lbl.material', render: renderManSelMaterial }, [4, 2, 1]],
  ],
  firstOrder: 2,
  createPosition: (template, done) => done(positionOf(template)),
})
