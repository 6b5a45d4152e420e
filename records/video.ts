import type { Kept } from './kept'
import { table } from './table'

/** 1: recorded by the clinic, which changes them. 2 and 3: how this system is used on a computer and on the phone. */
export const videoKinds = { 1: '沟通视频', 2: 'PC教学视频', 3: 'APP教学视频' } as const
export type VideoKind = keyof typeof videoKinds

const video = { VideoType: 1, VideoClass: '', VideoName: '', FileName: '', FileSize: 0, FileDirectory: '' }

export const tables = {
  /** `VideoFile`: the file's own name, "|" and where it lies. */
  videos: table('Video', video, { adds: { VideoFile: '' } }),
}

export type Video = typeof video & Kept & { VideoFile: string }

/** The teaching videos' classes and names begin with a number that only sorts them: "1，档案部分". */
export const withoutNumber = (text: string): string => text.split('，')[1] ?? text

/** The classes of the list, each with its videos. */
export const videoClasses = (items: Readonly<Record<string, readonly Video[]>>, kind: VideoKind) =>
  Object.entries(items).map(([name, videos]) => ({ name: kind === 1 ? name : withoutNumber(name), videos }))

/** Where a video shows something by which it is recognised: the first pictures are often black. */
export const tellingMoment = (duration: number): number => [1, 0.5].find((moment) => duration >= moment) ?? 0.1
