export interface Size {
  width: number
  height: number
}

/** Only the width is limited; the height follows in proportion. */
export function fitWidth({ width, height }: Size, limit: number): Size {
  if (width <= limit) return { width, height }
  return { width: limit, height: Math.max(1, Math.floor((limit * height) / width)) }
}

/**
 * The pixels of a picture, turned as the camera noted it. They are worked out beside the page, which stays
 * usable meanwhile. Close them after use: a phone has no room for many. Rejects what is no picture.
 */
export const openPicture = (picture: Blob): Promise<ImageBitmap> => createImageBitmap(picture)

/** Draws a picture in a size. */
export function drawn(picture: ImageBitmap | HTMLVideoElement, { width, height }: Size): HTMLCanvasElement {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const context = canvas.getContext('2d')!
  // What is transparent would turn black in a JPEG.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, width, height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(picture, 0, 0, width, height)
  return canvas
}

export function toJpeg(canvas: HTMLCanvasElement, quality = 0.8): Promise<Blob> {
  return new Promise((resolve, reject) => {
    canvas.toBlob((jpeg) => (jpeg ? resolve(jpeg) : reject(new Error('the picture is too large'))), 'image/jpeg', quality)
  })
}
