/*
 * Lets a worker thread hold the write lock of a SQLite file while a store on the same file begins
 * its own work.
 */
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Worker } from 'node:worker_threads'
import { expect, test } from 'vitest'
import { Store } from './store.ts'

/** Has begun to change the record when it says so, and needs a moment to end. */
const otherProgram = `
  const { parentPort, workerData } = require('node:worker_threads')
  const database = new (require('node:sqlite').DatabaseSync)(workerData)
  database.exec('BEGIN IMMEDIATE')
  database.exec(\`UPDATE records SET value = '{"count":2}'\`)
  parentPort.postMessage('begun')
  Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 200)
  database.exec('COMMIT')
  database.close()
`

test('work waits for another program that writes into the same file, and goes by what that has stored', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'store-'))
  const file = join(folder, 'server.sqlite')
  const store = new Store(file)
  const records = store.collection<{ count: number }>('record')
  records.set('1', { count: 1 })
  const other = new Worker(otherProgram, { eval: true, workerData: file })
  // Listened for before anything is awaited, so that an early exit isn't missed.
  const ended = once(other, 'exit')
  try {
    await once(other, 'message')
    // `asOne` blocks this thread until the worker has committed 2. Only then does `update` read,
    // so it stores 3; a read before the wait would have made it 2.
    expect(store.asOne(() => records.update('1', (record) => (record.count += 1)))).toEqual({ count: 3 })
  } finally {
    // The worker has the file open until it ends, so the folder goes last.
    await ended
    store.close()
    rmSync(folder, { recursive: true })
  }
})
