import { databaseTable } from './database'
import { seal, unseal, type Sealed } from './vault'

interface Kept extends Sealed {
  type: string
}

const store = databaseTable('kept-forms', 'forms')

/** Texts and files that wait on the phone for a better line, encrypted. Where a browser can't do that, nothing is kept. */
export const keptForms = {
  async keep(name: string, form: FormData): Promise<void> {
    const packed = new Response(form)
    const type = packed.headers.get('Content-Type') ?? ''
    const sealed = await seal(await packed.arrayBuffer())
    if (sealed) await store('readwrite', (forms) => forms.put({ ...sealed, type } satisfies Kept, name))
  },

  drop: (name: string): Promise<unknown> => store('readwrite', (forms) => forms.delete(name)),

  names: (): Promise<string[]> => store('readonly', (forms) => forms.getAllKeys() as IDBRequest<string[]>),

  async read(name: string): Promise<FormData | undefined> {
    const kept = await store('readonly', (forms): IDBRequest<Kept | undefined> => forms.get(name))
    const plain = kept && (await unseal(kept))
    return plain && new Response(plain, { headers: { 'Content-Type': kept.type } }).formData()
  },
}
