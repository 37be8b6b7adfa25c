/** What the part selection asks our own server about the service packages of a contract. */
import { takesPlaceOf } from '../../../www/zod/zaziduvarureriv/controller/positionsController/conflictsFormula.ts'
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import type { InitialFGData } from '../../../www/zod/zaziduvarureriv/older/model/vazeZavizi/records.ts'
import { replacedParts } from '../../calculation/relatedWork.ts'
import type { Contract } from '../../contracts/contract.ts'
import { hasDrawings } from '../../contracts/otherModel.ts'
import { isRecord } from '../../records.ts'
import { drawn } from '../../samples/repairs.ts'
import { changeOpenContract, contractOf, jsonIn, type Component, type WebCall } from '../call.ts'
import { refusal } from '../../refusals.ts'
import { connectionIn } from './catalogueSite.ts'
import { servicePackages, type ServicePackage } from './packages.ts'

/** A package replaces its parts, so other work on them is none of it. */
const dvnsIn = ({ positions }: Pick<Contract, 'positions'>): number[] => [
  ...new Set(replacedParts(positions).filter((dvn) => dvn > 0)),
]

function listIn(call: WebCall, name: string): unknown[] {
  const list = jsonIn<unknown>(call, name) ?? []
  if (!Array.isArray(list)) throw refusal('unreadable', call.language)
  return list
}

function chosenIn(call: WebCall): ServicePackage[] {
  const chosen = listIn(call, 'services').map((sent) => {
    const offered = servicePackages.find(({ id }) => isRecord(sent) && String(sent.id) === String(id))
    if (!offered) throw refusal('unknownItem', call.language)
    return offered
  })
  return [...new Set(chosen)]
}

/**
 * A package replaces those of its parts that are not replaced yet. Only what it has added goes when it is no longer wanted, and what had
 * to give way comes back.
 */
function takeServices(contract: Contract, chosen: ServicePackage[], wantedDvns: number[]): void {
  const { addedPositions = [], replacedWork = [] } = contract.services ?? {}
  const added = new Set(addedPositions)
  const needed = chosen.flatMap(({ dvns }) => dvns)
  // Who takes a package out and in again has its parts no longer among the wanted, and may have changed their positions before.
  const kept = new Set([...wantedDvns, ...needed])
  const isGivenUp = ({ lnr, processNumber }: RepairPosition): boolean =>
    added.has(lnr!) && !kept.has(Number(processNumber))
  const { left = [], givenUp = [] } = Object.groupBy(contract.positions, (own) => (isGivenUp(own) ? 'givenUp' : 'left'))
  const isFree = ({ processNumber }: RepairPosition): boolean =>
    givenUp.some((own) => Number(own.processNumber) === Number(processNumber))
  contract.positions = [...left, ...replacedWork.filter(isFree)]
  const replaced = replacedWork.filter((own) => !isFree(own))
  for (const dvn of needed) {
    if (dvnsIn(contract).includes(dvn)) continue
    const replacement = { ...drawn([dvn, 'E']), lnr: (contract.lastNumber += 1) }
    const givesWay = (own: RepairPosition): boolean => takesPlaceOf(replacement, own)
    replaced.push(...contract.positions.filter(givesWay))
    contract.positions = [...contract.positions.filter((own) => !givesWay(own)), replacement]
    added.add(replacement.lnr)
  }
  contract.services = { ids: chosen.map(({ id }) => id), addedPositions: [...added], replacedWork: replaced }
}

export const catalogueActions: Component = {
  getInitialFGData(call): InitialFGData {
    const contract = contractOf(call)
    const selectedDvns = dvnsIn(contract)
    const added = contract.services?.addedPositions ?? []
    // A package is gone with any of its parts.
    const booked = (contract.services?.ids ?? []).filter((id) =>
      servicePackages.find((offered) => offered.id === id)?.dvns.every((dvn) => selectedDvns.includes(dvn)),
    )
    return {
      eCode: hasDrawings(contract) ? contract.eCode : null,
      connectionParams: connectionIn(call.language),
      preselectedServices: JSON.stringify(booked.map((id) => ({ id }))),
      dvnsByHand: dvnsIn({ positions: contract.positions.filter(({ lnr }) => !added.includes(lnr!)) }),
    }
  },

  saveVazeZaviziServicesSelection(call) {
    const [chosen, wantedDvns] = [chosenIn(call), listIn(call, 'dvnsFromServer').map(Number)]
    changeOpenContract(call, (contract) => takeServices(contract, chosen, wantedDvns))
    return {}
  },
}
