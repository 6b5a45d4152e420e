export interface Size {
  width: number
  height: number
}

/** Only the width is limited; the height follows in proportion. */
export function fitWidth({ width, height }: Size, limit: number): Size {
  if (width <= limit) return { width, height }
  return { width: limit, height: Math.max(1, Math.floor((limit * height) / width)) }
}

/** The size at which a picture shows, turned as the camera noted it. Rejects when it can't be shown. */
export async function pictureSize(picture: Blob | string): Promise<Size> {
  const image = new Image()
  image.src = typeof picture === 'string' ? picture : URL.createObjectURL(picture)
  try {
    await new Promise((resolve, reject) => Object.assign(image, { onload: resolve, onerror: reject }))
    return { width: image.naturalWidth, height: image.naturalHeight }
  } catch {
    throw new Error('The picture can not be shown')
  } finally {
    if (typeof picture !== 'string') URL.revokeObjectURL(image.src)
  }
}

/** The pixels at another size. The browser works them out beside the page, which stays usable meanwhile. */
export function resized(picture: Blob, { width, height }: Size): Promise<ImageBitmap> {
  return createImageBitmap(picture, { resizeWidth: width, resizeHeight: height, resizeQuality: 'high' })
}

export function toJpeg(pixels: ImageBitmap | HTMLVideoElement, { width, height }: Size, quality = 0.8): Promise<Blob> {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const context = canvas.getContext('2d')!
  // What is transparent would turn black.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, width, height)
  context.drawImage(pixels, 0, 0, width, height)
  return new Promise((resolve, reject) => {
    canvas.toBlob((jpeg) => (jpeg ? resolve(jpeg) : reject(new Error('The picture is too large'))), 'image/jpeg', quality)
  })
}
