/** The blocks of the protocol: contract, vehicle, legend, and what the calculation did by itself. */
import type { BlockLayout } from '../records.ts'
import { alike, chapter, section } from './shapes.ts'

/**
 * Shared as it stands by the contract blocks, Vehicle and Legende.List: one row for each fact, its
 * label beside its value.
 */
const facts: BlockLayout = { table: ['label', 'value'], tableType: 'info' }
/**
 * The contract chapter draws this same list, so a name added here gets its layout and its place in
 * that chapter together.
 */
export const contractBlocks = ['Common', 'Owner', 'Insurance', 'Opponent', 'PolicyHolder', 'Driver', 'Garage']

/**
 * In a child such as "[Invalid:Protocol.Positions]" the data's name stands before the colon and
 * the layout's after it. That is how Invalid and Changed can share one layout.
 */
export const protocolLayouts: Record<string, BlockLayout> = {
  ...Object.fromEntries(contractBlocks.map((name) => [name, chapter(['||'], facts)])),

  Vehicle: chapter(['||', '[.:Equipment]'], facts),
  'Vehicle.Equipment': { special: 'renderEquipment' },

  Legende: chapter(alike(['RepairCodes', 'Signs'], 'Legende.List')),
  'Legende.List': section(facts),

  Protocol: { children: ['[Protocol]'] },
  'Protocol.Protocol': chapter([
    '[HintsCommon:Protocol.Hints]',
    '[Invalid:Protocol.Positions]',
    '[Added:Protocol.Added]',
    '[Removed:Protocol.Removed]',
    '[Changed:Protocol.Positions]',
  ]),
  'Protocol.Hints': section({ table: ['protocolTips'], tableType: 'hintsWithoutHeader' }),
  'Protocol.Positions': section({ table: ['repairCode', 'processNoProtocol', 'description', 'value'] }),
  'Protocol.Added': section({ table: ['repairCode', 'processNoProtocol', 'description', 'processNoContaining'] }),
  'Protocol.Removed': section({ table: ['repairCode', 'processNoRemoved', 'description'] }),
}
