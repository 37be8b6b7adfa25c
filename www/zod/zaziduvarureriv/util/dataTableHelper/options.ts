import DataTable, { type Api, type Options } from 'datatables.net'
import { gridDefaults } from '../../../global/widgets/grid.ts'
import { loaded } from '../../../modules.ts'
import { formattingHelper } from '../formattingHelper.ts'
import { keepOrderWhileResizing, updateHeaderTooltips } from './header.ts'

/** What every table of the part selection begins with; callers lay their columns, order and switches over it. */
export function getDefaultOptions(): Options {
  const defaults = gridDefaults()
  return {
    ...defaults,
    headerCallback: (header) => keepOrderWhileResizing(header as HTMLElement),
    drawCallback: ({ tableWrapper }) => {
      updateHeaderTooltips(tableWrapper)
      loaded('zod.view.mainLayout')?.addTooltipEvents(tableWrapper as HTMLElement)
    },
    language: {
      ...defaults.language,
      search: formattingHelper
        .getSvgImage('buttons', 'btnSearch', {
          title: 'zozavarudu.lbl.tableSearch',
          cssClass: 'btnFlat24',
          status: 'fixed',
        })
        .toString(),
    },
  }
}

/** For modules that are loaded before the first table is needed, and so can't bring the library themselves. */
export const createTable = <Row>(table: string | HTMLElement, options: Options): Api<Row> =>
  new DataTable(typeof table === 'string' ? `#${table}` : table, { ...getDefaultOptions(), ...options }) as Api<Row>
