import { DatabaseSync, type StatementSync } from 'node:sqlite'
import { Refusal } from './handler.ts'

/** A statement that was run for a kind of record. Its values are left out: they hold secrets too. */
export interface RunStatement {
  sql: string
  kind: string
  milliseconds: number
}

type Run = <Result>(sql: string, use: (statement: StatementSync) => Result) => Result

/**
 * They turn round the text that follows: a house number or an amount behind such a name would read backwards. Every text that is stored
 * loses them here, whichever way it came.
 */
const directionMarks = /[\u202A-\u202E\u2066-\u2069]/g

/** Records of one kind by their id, each kept as one JSON text. */
export class Collection<Item extends object> {
  readonly #run: Run
  readonly #kind: string

  constructor(run: Run, kind: string) {
    this.#run = run
    this.#kind = kind
  }

  get(id: string): Item | undefined {
    const row = this.#run('SELECT value FROM records WHERE kind = ? AND id = ?', (query) => query.get(this.#kind, id))
    return row ? (JSON.parse(row.value as string) as Item) : undefined
  }

  /** In the order in which they were first stored. */
  all(): Item[] {
    const rows = this.#run('SELECT value FROM records WHERE kind = ? ORDER BY number', (query) => query.all(this.#kind))
    return rows.map((row) => JSON.parse(row.value as string) as Item)
  }

  set(id: string, item: Item): Item {
    const text = JSON.stringify(item)
    const plain = text.replaceAll(directionMarks, '')
    this.#run(
      `INSERT INTO records (kind, id, value) VALUES (?, ?, ?)
         ON CONFLICT (kind, id) DO UPDATE SET value = excluded.value`,
      (query) => query.run(this.#kind, id, plain),
    )
    return plain === text ? item : (JSON.parse(plain) as Item)
  }

  /** Changes a record in place; gives it back, or nothing when there is none. */
  update(id: string, change: (item: Item) => void): Item | undefined {
    const item = this.get(id)
    if (!item) return undefined
    change(item)
    return this.set(id, item)
  }

  /** Takes out what is no such record, but keeps it in the file; gives its ids. */
  setAside(isSound: (record: unknown) => boolean): string[] {
    const rows = this.#run('SELECT id, value FROM records WHERE kind = ?', (query) => query.all(this.#kind))
    const ids = rows.filter(({ value }) => !isSound(JSON.parse(value as string))).map(({ id }) => id as string)
    for (const id of ids)
      this.#run('UPDATE OR REPLACE records SET kind = ? WHERE kind = ? AND id = ?', (query) =>
        query.run(`broken ${this.#kind}`, this.#kind, id),
      )
    return ids
  }

  delete(id: string): boolean {
    return this.#run('DELETE FROM records WHERE kind = ? AND id = ?', (query) => query.run(this.#kind, id)).changes > 0
  }
}

/** Everything the server remembers, in one SQLite file; in memory for tests. */
export class Store {
  readonly #database: DatabaseSync
  #noted: RunStatement[] | undefined

  constructor(file: string) {
    // A second server on the same file writes, too, before it notices that its port is taken.
    this.#database = new DatabaseSync(file, { timeout: 10_000 })
    this.#database.exec(`
      PRAGMA journal_mode = WAL;
      CREATE TABLE IF NOT EXISTS records (
        number INTEGER PRIMARY KEY, kind TEXT NOT NULL, id TEXT NOT NULL, value TEXT NOT NULL, UNIQUE (kind, id)
      );
      CREATE TABLE IF NOT EXISTS files (id TEXT PRIMARY KEY, type TEXT NOT NULL, bytes BLOB NOT NULL);
    `)
  }

  collection<Item extends object>(kind: string): Collection<Item> {
    return new Collection<Item>((sql, use) => {
      const start = performance.now()
      const result = use(this.#database.prepare(sql))
      this.#noted?.push({ sql, kind, milliseconds: performance.now() - start })
      return result
    }, kind)
  }

  /**
   * What the work writes before it returns, or first waits, is stored as a whole: the power may fail in between. A refusal is an answer like
   * others; any other error that is thrown leaves everything as it was. Nobody else writes between what the work reads and writes.
   */
  asOne<Result>(work: () => Result): Result {
    this.#database.exec('BEGIN IMMEDIATE')
    try {
      const result = work()
      this.#database.exec('COMMIT')
      return result
    } catch (error) {
      if (this.#database.isTransaction) this.#database.exec(error instanceof Refusal ? 'COMMIT' : 'ROLLBACK')
      throw error
    }
  }

  /** Adds to the list the statements on records that the work runs before it returns. */
  noting<Result>(statements: RunStatement[], work: () => Result): Result {
    this.#noted = statements
    try {
      return work()
    } finally {
      this.#noted = undefined
    }
  }

  getFile(id: string): { type: string; bytes: Uint8Array } | undefined {
    const row = this.#database.prepare('SELECT type, bytes FROM files WHERE id = ?').get(id)
    return row ? { type: row.type as string, bytes: row.bytes as Uint8Array } : undefined
  }

  setFile(id: string, type: string, bytes: Uint8Array): void {
    this.#database.prepare('INSERT OR REPLACE INTO files (id, type, bytes) VALUES (?, ?, ?)').run(id, type, bytes)
  }

  deleteFile(id: string): void {
    this.#database.prepare('DELETE FROM files WHERE id = ?').run(id)
  }

  close(): void {
    this.#database.close()
  }
}
