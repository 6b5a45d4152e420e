/*
 * Keeps values by key in IndexedDB or, if one is passed, in an SQL database, behind the same small
 * Store interface. Each operation of createDB goes through run, which opens the store on first
 * use, shares it between calls and turns errors into outcomes with a code. A Refused error carries
 * the name of the step that really failed, so its code wins over that of the requested operation.
 */
import { openDB } from 'idb'

/** The interface of a browser's SQL database. Current browsers have none. */
export interface SqlDatabase {
  run(statement: string, values?: readonly unknown[]): Promise<{ value: string }[]>
}

interface Store {
  get(key: string): Promise<unknown>
  put(key: string, value: unknown): Promise<unknown>
  delete(key: string): Promise<unknown>
  clear(): Promise<unknown>
}

export const dbName = 'TARNIVO-MOBILE-DB'
export const storeName = 'tarnivo_dictionary_store'
const dbVersion = 1

export const errorCode = { open: 91001, save: 91002, get: 91003, delete: 91004, deleteAll: 91005 } as const

export type Outcome = { success: true; data?: unknown } | { success?: undefined; code: number; error: unknown }

async function openIndexed(): Promise<Store> {
  // The upgrade runs only if the browser has no database with this version yet. Another object
  // store would therefore need a higher dbVersion.
  const database = await openDB(dbName, dbVersion, { upgrade: (made) => void made.createObjectStore(storeName, { keyPath: 'key' }) })
  return {
    get: async (key) => (await database.get(storeName, key))?.value,
    put: (key, value) => database.put(storeName, { key, value }),
    delete: (key) => database.delete(storeName, key),
    clear: () => database.clear(storeName),
  }
}

/** Parses JSON. Other texts are returned unchanged. */
function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

async function openSql(database: SqlDatabase): Promise<Store> {
  await database.run(`CREATE TABLE IF NOT EXISTS ${storeName} (key TEXT, value TEXT)`)
  const remove = (key: string) => database.run(`DELETE FROM ${storeName} WHERE key = ?`, [key])
  return {
    async get(key) {
      // The table has no unique key, so several rows may match and the last one counts. Without a
      // row the result is undefined, and nothing is parsed.
      const last = (await database.run(`SELECT value FROM ${storeName} WHERE key = ?`, [key])).at(-1)
      return last && parsed(last.value)
    },
    async put(key, value) {
      // The old row has to go first, as INSERT would add a second one. If that fails, nothing is
      // inserted and save reports 91004.
      await remove(key).catch((error) => Promise.reject(new Refused('delete', error)))
      await database.run(`INSERT INTO ${storeName} (key, value) VALUES (?, ?)`, [key, JSON.stringify(value)])
    },
    delete: remove,
    clear: () => database.run(`DELETE FROM ${storeName}`),
  }
}

/** An operation failed because an earlier one did. */
class Refused extends Error {
  constructor(readonly operation: keyof typeof errorCode, cause: unknown) {
    super(operation, { cause })
  }
}

/** A key-value store in the browser's database or in an SQL one. Operations report success or failure and never throw. */
export function createDB(sql?: SqlDatabase) {
  /** Creates the store if it doesn't exist. */
  const createStore = () => (sql ? openSql(sql) : openIndexed())
  let opened: Promise<Store> | undefined
  /** Opens the store once. A failure is tried again. */
  const open = () => (opened ??= createStore().catch((error) => {
    // Otherwise the rejected promise would be kept and every later call would fail with it. While
    // an attempt is running, other calls share it.
    opened = undefined
    throw new Refused('open', error)
  }))

  async function run(operation: keyof typeof errorCode, work: (store: Store) => Promise<unknown>): Promise<Outcome> {
    try {
      const data = await work(await open())
      // Only these two pass their result on. What the database returns for a write is dropped.
      return operation === 'get' || operation === 'open' ? { data, success: true } : { success: true }
    } catch (error) {
      // For example, a get whose store can't be opened has code 91001 and the original error, not
      // the Refused around it.
      return error instanceof Refused ? { code: errorCode[error.operation], error: error.cause } : { code: errorCode[operation], error }
    }
  }

  const remove = (key: string) => run('delete', (store) => store.delete(key))
  return {
    /** Returns the store itself. */
    open: () => run('open', async (store) => store),
    createStore,
    save: (key: string, value: unknown) => run('save', (store) => store.put(key, value)),
    get: (key: string) => run('get', (store) => store.get(key)),
    delete: remove,
    _websqldelete: remove,
    deleteAll: () => run('deleteAll', (store) => store.clear()),
  }
}

/**
 * Nothing is opened until the first operation.
 */
export const DB = createDB()
