import { createfilename } from './names'
import { openStore, untilStored, type Stored } from './sending'
import { pictureOf } from './store'

export { choosePhotos } from './choose'
export type { Stored } from './sending'
export { startTransfer, type OwnTransfer, type Transfer } from './transfer'
export { useUploads } from './uploads'

export const kzuploader = {
  /** Prepares the store when a page with pictures opens, so that the first upload starts sooner. */
  GetuploadSet: (): void => void openStore().catch(() => {}),

  /** Stores a picture that the app has drawn, given as a data address. Undefined if the user gives up after a failure. */
  signature(dataAddress: string): Promise<Stored | undefined> {
    return untilStored({ uploads: [{ name: `${createfilename()}.png`, content: pictureOf(dataAddress) }] })
  },
}
