/** An attached file: its original name and its path in the file store. */
export interface AttachedFile {
  label: string
  filename: string
}

/** Reads a file from a field: "name|path", or a path whose last segment is the name. */
export function fileOf(text = ''): AttachedFile {
  const bar = text.indexOf('|')
  const filename = text.slice(bar + 1)
  return { label: bar > 0 ? text.slice(0, bar) : filename.slice(filename.lastIndexOf('/') + 1).replace(/\.[^.]*$/, ''), filename }
}

/** Reads a field with several files. */
export const filesOf = (text: string): AttachedFile[] => text.split(',').filter(Boolean).map(fileOf)

/** Writes files into a field's text. Separators are removed from names. */
export const fileText = (files: readonly AttachedFile[]): string =>
  files.map(({ label, filename }) => `${label.replaceAll(',', '，').replaceAll('|', '｜')}|${filename}`).join(',')

/** Removes a file. Returns the remaining files and their text. */
export function delformlist<File extends AttachedFile>(list: readonly File[], file: File): { filelist: File[]; filearrstr: string } {
  const filelist = list.filter((one) => one !== file)
  return { filelist, filearrstr: fileText(filelist) }
}

/** Thumbnail, standard or original. */
export type PictureSize = '_s' | '_m' | '_o'

const withoutEnding = (filename: string) => filename.replace(/\.[^./]*$/, '')

/** The path of a picture's size. The smaller copies are JPEGs. */
export const inSize = (filename: string, size: PictureSize): string =>
  size === '_o' ? filename : `${withoutEnding(filename)}${size}.jpg`

/** The name to store for a picture: that of its original, even if the store returned another size. */
export const originalOf = (stored: string, suffix: string): string => withoutEnding(stored).replace(/_[ms]$/, '') + suffix
