import { complain } from './dialogs'
import { previewPicture } from './preview'

type Wanted = Partial<Pick<HTMLInputElement, 'accept' | 'multiple' | 'capture'>>

/** Opens the phone's own chooser. Nothing is chosen when the user leaves it. */
export function chooseFiles(wanted: Wanted = {}): Promise<File[]> {
  return new Promise((resolve) => {
    const input = Object.assign(document.createElement('input'), { type: 'file', hidden: true, ...wanted })
    const finish = () => {
      input.remove()
      resolve([...input.files!])
    }
    input.addEventListener('change', finish)
    input.addEventListener('cancel', finish)
    // Some phones open only a chooser that stands in the page.
    document.body.append(input)
    input.click()
  })
}

/** Pictures from the gallery; undefined when the user takes none. */
export async function choosePictures(maximum = 1): Promise<File[] | undefined> {
  const pictures = await chooseFiles({ accept: 'image/*', multiple: maximum > 1 })
  if (pictures.length > maximum) complain(`最多选择${maximum}张图片`)
  return pictures.length ? pictures.slice(0, maximum) : undefined
}

/** One file of any kind. */
export async function chooseDocument(): Promise<File | undefined> {
  return (await chooseFiles())[0]
}

const download = (href: string, name: string) => Object.assign(document.createElement('a'), { href, download: name }).click()

/** Keeps a file that is in memory on the phone. */
export function saveFile(content: Blob, name: string): void {
  const address = URL.createObjectURL(content)
  download(address, name)
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}

/** Shows a file that is in memory: here, or with whatever the phone has for its kind. */
export function openFile(content: Blob, name: string): void {
  const [ending = ''] = /[^.]*$/.exec(name.toLowerCase()) ?? []
  const isPdf = ending === 'pdf'
  // Anything else of a type that a browser shows could run scripts in the app's name.
  const address = URL.createObjectURL(new Blob([content], { type: isPdf ? 'application/pdf' : 'application/octet-stream' }))
  if (/^(jpe?g|png|gif|webp|bmp)$/.test(ending)) {
    void previewPicture(address).finally(() => URL.revokeObjectURL(address))
    return
  }
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
  if (isPdf && navigator.pdfViewerEnabled && open(address)) return
  download(address, name)
}
