/*
 * Describes the first page of the flow, where the data of a contract is entered, stored and
 * printed. Two tables of panels give the chapters, while reading and storing the form is left to
 * the modules for contract opening.
 */
import type { ChapterRecord, FooterButton } from '../../../www/zod/global/pageRecord.ts'
import { contractOf, readOnlyReason } from '../call.ts'
import { storeForm } from '../contractOpening/form.ts'
import { contractOpeningDataOf, pageComponentDef } from '../contractOpening/pageData.ts'
import type { WebPage } from '../webPage.ts'

/** The other party's panel stands in the insurance chapter. */
const chapters = {
  pnlContract: 'contract',
  pnlHolder: 'chapter.owner',
  pnlVehicle: 'vehiclelabel',
  pnlInsurance: 'insurance',
  pnlComment: 'chapter.comment',
}
/**
 * These chapters follow the main ones and start closed.
 */
const furtherParties = {
  pnlDriver: 'chapter.driver',
  pnlGarage: 'chapter.garage',
  pnlExpert: 'chapter.expert',
  pnlInsured: 'chapter.insured',
  pnlBodybuilder: 'chapter.bodybuilder',
  pnlPainter: 'chapter.painter',
  pnlInspection: 'chapter.inspection',
  pnlOpponentCH: 'opponent',
}

/**
 * The key becomes the id and the value the end of the title: `pnlHolder` gets
 * 'vehicleRepair.lbl.chapter.owner'. The order of the keys is the order of the chapters.
 */
const recordsOf = (names: Record<string, string>, open: boolean): ChapterRecord[] =>
  Object.entries(names).map(([id, name]) => ({ id, title: `vehicleRepair.lbl.${name}`, open }))

const save: FooterButton = { id: 'saveButton', title: 'common.btn.save', click: ['contractOpening.save'] }
const print: FooterButton = { id: 'printButton', title: 'common.btn.print', click: ['contractOpening.print'] }

export const contractOpeningPage: WebPage = {
  title: 'vehicleRepair.lbl.contract',
  component: pageComponentDef,
  menu: 'flow',
  chapters: () => [...recordsOf(chapters, true), ...recordsOf(furtherParties, false)],
  // A locked contract can still be printed, so only the save button goes.
  buttons: (call) => (readOnlyReason(call, contractOf(call)) ? [print] : [save, print]),
  helpEntries: [
    {
      id: 'helpMenuDataWithVehicleFiles',
      label: 'vehicleRepair.lbl.vehicleFiles',
      click: ['contractOpening.vehicleFiles'],
    },
  ],
  data: contractOpeningDataOf,
  storeForm,
}
