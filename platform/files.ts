import { complain } from './dialogs'
import { previewPicture } from './preview'

type Wanted = Partial<Pick<HTMLInputElement, 'accept' | 'multiple' | 'capture'>>

/** Opens the phone's file chooser. Returns an empty list if the user leaves it. */
export function chooseFiles(wanted: Wanted = {}): Promise<File[]> {
  return new Promise((resolve) => {
    const input = Object.assign(document.createElement('input'), { type: 'file', hidden: true, ...wanted })
    const finish = () => {
      input.remove()
      resolve([...input.files!])
    }
    input.addEventListener('change', finish)
    input.addEventListener('cancel', finish)
    // Some phones only open a chooser that is part of the page.
    document.body.append(input)
    input.click()
  })
}

/** Picks pictures from the gallery. Undefined if the user picks none. */
export async function choosePictures(maximum = 1): Promise<File[] | undefined> {
  const pictures = await chooseFiles({ accept: 'image/*', multiple: maximum > 1 })
  if (pictures.length > maximum) complain(`最多选择${maximum}张图片`)
  return pictures.length ? pictures.slice(0, maximum) : undefined
}

/** Picks one file of any type. */
export async function chooseDocument(): Promise<File | undefined> {
  return (await chooseFiles())[0]
}

const download = (href: string, name: string) => Object.assign(document.createElement('a'), { href, download: name }).click()

/** Saves a file from memory to the phone. */
export function saveFile(content: Blob, name: string): void {
  const address = URL.createObjectURL(content)
  download(address, name)
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}

/** Opens a file from memory, in the browser or in the phone's app for its type. */
export function openFile(content: Blob, name: string): void {
  const [ending = ''] = /[^.]*$/.exec(name.toLowerCase()) ?? []
  const isPdf = ending === 'pdf'
  // Only PDFs keep their type: other types that a browser displays could run scripts on the app's origin.
  const address = URL.createObjectURL(new Blob([content], { type: isPdf ? 'application/pdf' : 'application/octet-stream' }))
  if (/^(jpe?g|png|gif|webp|bmp)$/.test(ending)) {
    void previewPicture(address).finally(() => URL.revokeObjectURL(address))
    return
  }
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
  const tab = isPdf && navigator.pdfViewerEnabled ? open(address) : null
  // Links in the document must not reach the app's tab.
  if (tab) tab.opener = null
  else download(address, name)
}
