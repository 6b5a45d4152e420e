import { createfilename } from './names'
import { openStore, untilStored, type Stored } from './sending'
import { pictureOf } from './store'

export { choosePhotos } from './choose'
export type { Stored } from './sending'
export { startTransfer, type OwnTransfer, type Transfer } from './transfer'
export { useUploads } from './uploads'

export const kzuploader = {
  /** Call it when a page with pictures opens: the first upload starts sooner. */
  GetuploadSet: (): void => void openStore().catch(() => {}),

  /** Stores a picture that the app has drawn, given as a data address, while the user waits. Undefined when he gives it up. */
  signature(dataAddress: string): Promise<Stored | undefined> {
    return untilStored({ uploads: [{ name: `${createfilename()}.png`, content: pictureOf(dataAddress) }], suffix: '.png' })
  },
}
