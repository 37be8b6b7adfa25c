/** What the part selection asks our own server about the service packages of a contract. */
import type { InitialFGData } from '../../../www/zod/zaziduvarureriv/older/model/vazeZavizi/records.ts'
import type { Contract } from '../../offlineService/contract.ts'
import { hasDrawings } from '../../offlineService/contractData.ts'
import { isRecord } from '../../records.ts'
import { drawn } from '../../samples/repairs.ts'
import { changeOpenContract, contractOf, jsonIn, type Component, type WebCall } from '../call.ts'
import { refusal } from '../refusals.ts'
import { connectionIn } from './catalogueSite.ts'
import { servicePackages, type ServicePackage } from './packages.ts'

const dvnsIn = ({ positions }: Contract): number[] => [
  ...new Set(positions.map(({ processNumber }) => Number(processNumber)).filter((dvn) => dvn > 0)),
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

/** A package replaces those of its parts that have no position yet. Only what a package has added goes when it is no longer wanted. */
function takeServices(contract: Contract, chosen: ServicePackage[], wantedDvns: number[]): void {
  const added = new Set(contract.services?.addedPositions)
  const needed = chosen.flatMap(({ dvns }) => dvns)
  // Who takes a package out and in again has its parts no longer among the wanted, and may have changed their positions before.
  const kept = new Set([...wantedDvns, ...needed])
  contract.positions = contract.positions.filter(
    ({ lnr, processNumber }) => !added.has(lnr!) || kept.has(Number(processNumber)),
  )
  for (const dvn of needed) {
    if (dvnsIn(contract).includes(dvn)) continue
    contract.positions.push({ ...drawn([dvn, 'E']), lnr: (contract.lastNumber += 1) })
    added.add(contract.lastNumber)
  }
  contract.services = { ids: chosen.map(({ id }) => id), addedPositions: [...added] }
}

export const catalogueActions: Component = {
  getInitialFGData(call): InitialFGData {
    const contract = contractOf(call)
    const selectedDvns = dvnsIn(contract)
    // A package is gone with any of its parts.
    const booked = (contract.services?.ids ?? []).filter((id) =>
      servicePackages.find((offered) => offered.id === id)?.dvns.every((dvn) => selectedDvns.includes(dvn)),
    )
    return {
      eCode: hasDrawings(contract) ? contract.eCode : null,
      connectionParams: connectionIn(call.language),
      preselectedServices: JSON.stringify(booked.map((id) => ({ id }))),
      selectedDvns,
    }
  },

  saveVazeZaviziServicesSelection(call) {
    const [chosen, wantedDvns] = [chosenIn(call), listIn(call, 'dvnsFromServer').map(Number)]
    changeOpenContract(call, (contract) => takeServices(contract, chosen, wantedDvns))
    return {}
  },
}
