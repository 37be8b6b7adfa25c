import { message } from '../global/zavInstance.ts'
import { askConsent } from './askConsent.ts'

const label = (name: string): string => message(`vehicleRepair.lbl.unsentTicks.${name}`)

/** Paper, mail and orders have the amounts that were calculated last, without what the user has ticked since. */
export const askToUseLastAmounts = (): Promise<boolean> => askConsent(label('title'), label('question'), label('use'))
