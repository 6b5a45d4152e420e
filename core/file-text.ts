/** A file attached to a record: its own name, and the path under which the store keeps it. */
export interface AttachedFile {
  label: string
  filename: string
}

/** The form in which a record's field keeps its files. The signs that part them can't stand in a name. */
export const fileText = (files: readonly AttachedFile[]): string =>
  files.map(({ label, filename }) => `${label.replaceAll(',', '，').replaceAll('|', '｜')}|${filename}`).join(',')

/** A path without a name is listed under its last segment. */
export function filesOf(text: string): AttachedFile[] {
  return text.split(',').filter(Boolean).map((part) => {
    const bar = part.indexOf('|')
    if (bar > 0) return { label: part.slice(0, bar), filename: part.slice(bar + 1) }
    return { label: part.slice(part.lastIndexOf('/') + 1).replace(/\.[^.]*$/, ''), filename: part }
  })
}

/** Takes one file off a field: the files left, and their text. */
export function delformlist<File extends AttachedFile>(list: readonly File[], file: File): { filelist: File[]; filearrstr: string } {
  const filelist = list.filter((kept) => kept !== file)
  return { filelist, filearrstr: fileText(filelist) }
}
