/** The web page with the cost rates of the open contract. */
import { MvlCostrateClass } from './costrates/base/mvlCostrateClass.ts'
import { contractHooks } from './costrates/base/page/contractHooks.ts'
import { showFailureWithWayOut } from './leaveUnsaved.ts'
import { drawing } from './mvlActivityRelatedData/drawing.ts'
import { leaving, reporting, saving, submit } from './mvlActivityRelatedData/saving.ts'

/**
 * Later groups win over earlier ones where a name occurs twice, and the members written out here
 * win over every group, so the order of the spreads matters.
 */
export const pageClass = MvlCostrateClass.extend({
  ...contractHooks,
  ...drawing,
  ...saving,
  ...reporting,
  ...leaving,
  submit,
  ajaxErrorCallback: showFailureWithWayOut,
  blockTypeRestriction: 1,
})
