interface Size {
  width: number
  height: number
}

/** Scales a size down to a maximum width. The height keeps its proportion. */
export function fitWidth({ width, height }: Size, limit: number): Size {
  if (width <= limit) return { width, height }
  return { width: limit, height: Math.max(1, Math.floor((limit * height) / width)) }
}

/**
 * Decodes a picture, rotated as the camera recorded it, without blocking the page. Close the bitmap after use to free
 * its memory. Rejects files that aren't pictures.
 */
export const openPicture = (picture: Blob): Promise<ImageBitmap> => createImageBitmap(picture)

/** Draws a picture at the given size. */
export function drawn(picture: ImageBitmap | HTMLVideoElement, { width, height }: Size): HTMLCanvasElement {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const context = canvas.getContext('2d')!
  // JPEG has no transparency: it would turn black.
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
