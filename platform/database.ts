/** One table of a database in the browser. */
export const databaseTable = (database: string, table: string) =>
  <Result>(mode: IDBTransactionMode, work: (store: IDBObjectStore) => IDBRequest<Result>): Promise<Result> =>
    new Promise((resolve, reject) => {
      const opening = indexedDB.open(database, 1)
      opening.onupgradeneeded = () => opening.result.createObjectStore(table)
      opening.onerror = () => reject(opening.error)
      opening.onsuccess = () => {
        const request = work(opening.result.transaction(table, mode).objectStore(table))
        request.onsuccess = () => resolve(request.result)
        request.onerror = () => reject(request.error)
      }
    })
