import { databaseTable } from './database'
import { isOpen, seal, unseal, type Sealed } from './vault'

/** A text or file of a form, stored separately, because Safari can't convert forms with files to bytes. */
interface Part {
  field: string
  content: Sealed
  file?: { name: string; type: string }
}

const store = databaseTable('kept-forms', 'forms')

async function sealPart([field, value]: [string, FormDataEntryValue]): Promise<Part | undefined> {
  const file = value instanceof File ? value : undefined
  const content = await seal(await new Blob([value]).arrayBuffer())
  return content && { field, content, file: file && { name: file.name, type: file.type } }
}

/** Stores forms that wait for a connection, encrypted. If the browser can't encrypt, nothing is stored. */
export const keptForms = {
  /** Returns whether the form was stored. */
  async keep(name: string, form: FormData): Promise<boolean> {
    const parts = await Promise.all([...form].map(sealPart))
    const isSealed = parts.every(Boolean)
    if (isSealed) await store('readwrite', (forms) => forms.put(parts, name))
    return isSealed
  },

  drop: (name: string): Promise<unknown> => store('readwrite', (forms) => forms.delete(name)),

  names: async (): Promise<string[]> => (await isOpen() ? store('readonly', (forms) => forms.getAllKeys() as IDBRequest<string[]>) : []),

  async read(name: string): Promise<FormData | undefined> {
    const parts = await store('readonly', (forms): IDBRequest<Part[] | undefined> => forms.get(name))
    const form = new FormData()
    for (const { field, content, file } of parts ?? []) {
      const plain = await unseal(content)
      if (!plain) return
      form.append(field, file ? new File([plain], file.name, file) : new TextDecoder().decode(plain))
    }
    return parts && form
  },
}
