/** A file that a record keeps: its own name, and the path under which the store has it. */
export interface AttachedFile {
  label: string
  filename: string
}

/** One file as a field tells it: its own name, "|" and its path, or the path alone, whose last segment then names it. */
export function fileOf(text = ''): AttachedFile {
  const bar = text.indexOf('|')
  const filename = text.slice(bar + 1)
  return { label: bar > 0 ? text.slice(0, bar) : filename.slice(filename.lastIndexOf('/') + 1).replace(/\.[^.]*$/, ''), filename }
}

/** The files of a field that may hold several. */
export const filesOf = (text: string): AttachedFile[] => text.split(',').filter(Boolean).map(fileOf)

/** The form in which a field keeps its files. The signs that part them can't stand in a name. */
export const fileText = (files: readonly AttachedFile[]): string =>
  files.map(({ label, filename }) => `${label.replaceAll(',', '，').replaceAll('|', '｜')}|${filename}`).join(',')

/** Takes one file off a field: the files left, and their text. */
export function delformlist<File extends AttachedFile>(list: readonly File[], file: File): { filelist: File[]; filearrstr: string } {
  const filelist = list.filter((kept) => kept !== file)
  return { filelist, filearrstr: fileText(filelist) }
}

/** Thumbnail, standard or original. */
export type PictureSize = '_s' | '_m' | '_o'

const withoutEnding = (filename: string) => filename.replace(/\.[^./]*$/, '')

/** Where the store has a picture in a size. The copies beside the original are JPEGs. */
export const inSize = (filename: string, size: PictureSize): string =>
  size === '_o' ? filename : `${withoutEnding(filename)}${size}.jpg`

/** The name by which a record keeps a picture: its original's, whichever of its sizes the store has told. */
export const originalOf = (stored: string, suffix: string): string => withoutEnding(stored).replace(/_[ms]$/, '') + suffix
