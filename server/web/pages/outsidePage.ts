/*
 * Describes a bare page for users that shows just the id and name of the contract the call asks
 * for.
 */
import type { OutsideData } from '../../../www/zod/standIn/records.ts'
import { askedContract } from '../call.ts'
import type { WebPage } from '../webPage.ts'

export const outsidePage: WebPage = {
  title: 'mervalo.lbl.outside.title',
  component: 'standIn.outsidePage',
  audience: 'user',
  isBare: true,
  data(call): OutsideData {
    const { id, name } = askedContract(call)
    return { contractId: id, contractName: name }
  },
}
