import { controller } from './controller.ts'
import type { ContractId, ProgressFunction } from './types.ts'

const tasks = new Map<string, Set<AbortController>>()

/** Running requests that the user may break off. Several may run under one id. Uploads are never registered. */
export const taskRegistration = {
  addTask(id: string, task: AbortController): void {
    tasks.set(id, (tasks.get(id) ?? new Set()).add(task))
  },
  removeTask(id: string, task: AbortController): void {
    tasks.get(id)?.delete(task)
  },
}

export function cancelTask(id: string): void {
  for (const task of tasks.get(id) ?? []) task.abort()
  tasks.delete(id)
}

export function cancelTasks(): void {
  for (const id of tasks.keys()) cancelTask(id)
}

type Transfer = 'processProgress' | 'graphicsProgress'

function set(transfer: Transfer, contractId: ContractId, percentProgress: number): void {
  const progress = { percentProgress }
  controller[transfer][contractId] = progress
  controller.progressObjects[`${transfer}-${contractId}`] = progress
}

/** The size that the server tells is the compressed one; an answer of this kind is about this much larger. */
const compression = { processProgress: 0.498793102, graphicsProgress: 0.186588546 }

export const progressOf =
  (transfer: Transfer, contractId: ContractId): ProgressFunction =>
  (received, compressedSize) => {
    if (!compressedSize) return
    set(transfer, contractId, Math.round(Math.min(1, (received / compressedSize) * compression[transfer]) * 100))
  }

/** A request about the contract has ended: the answer arrived, or it broke off. */
export function endTransfers(contractId: ContractId, hasArrived: boolean): void {
  for (const transfer of ['processProgress', 'graphicsProgress'] as const) {
    if (controller[transfer][contractId]) set(transfer, contractId, hasArrived ? 100 : 0)
  }
}

const percentage = (transfer: Transfer, contractId: ContractId): number =>
  controller[transfer][contractId]?.percentProgress ?? 0

export const getGraphicsProgress = (contractId: ContractId): number => percentage('graphicsProgress', contractId)
export const getProcessProgress = (contractId: ContractId): number => percentage('processProgress', contractId)
export const resetGraphicsProgress = (contractId: ContractId, value: number): void =>
  set('graphicsProgress', contractId, value)
export const resetProcessProgress = (contractId: ContractId, value: number): void =>
  set('processProgress', contractId, value)
