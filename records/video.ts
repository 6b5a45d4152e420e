import type { Stamps } from './fields'
import { table } from './table'

/** 1: recorded and edited by the clinic. 2 and 3: tutorials for the computer and the phone. */
export const videoKinds = { 1: '沟通视频', 2: 'PC教学视频', 3: 'APP教学视频' } as const
export type VideoKind = keyof typeof videoKinds

const video = { VideoType: 1, VideoClass: '', VideoName: '', FileName: '', FileSize: 0, FileDirectory: '' }

export const tables = {
  /** `VideoFile`: the original name, "|" and the path. */
  videos: table('Video', video, { adds: { VideoFile: '' } }),
}

export type Video = typeof video & Stamps & { VideoFile: string }

/** Removes the sort number before the names of tutorials and their classes, e.g. in "1，档案部分". */
export const withoutNumber = (text: string): string => text.split('，')[1] ?? text

/** The classes of the list with their videos. */
export const videoClasses = (items: Readonly<Record<string, readonly Video[]>>, kind: VideoKind) =>
  Object.entries(items).map(([name, videos]) => ({ name: kind === 1 ? name : withoutNumber(name), videos }))

/** The second to take the preview picture from. The first pictures of a video are often black. */
export const tellingMoment = (duration: number): number => [1, 0.5].find((moment) => duration >= moment) ?? 0.1
