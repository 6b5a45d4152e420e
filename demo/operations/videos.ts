import { fileText } from '../../records/stored-names'
import { entity } from '../entity'
import type { Operations } from '../operation'

const videos = entity('videos', {
  // Contains the file in a single field.
  view: ({ FileName, VideoName }) => ({ VideoFile: fileText([{ label: `${VideoName}.mp4`, filename: FileName }]), FileName: undefined, FileSize: undefined }),
})

/** The video library. Lists are grouped by class and by default contain the clinic's own videos. */
export const operations: Operations = {
  ...videos,
  VideoList(call) {
    const { VideoType = '1' } = call.params
    const reply = videos.VideoList!({ ...call, params: { ...call.params, VideoType } })
    const { items } = reply.data as { items: { VideoClass: string }[] }
    const classes = [...new Set(items.map(({ VideoClass }) => VideoClass))]
    return { ...reply, data: { items: Object.fromEntries(classes.map((name) => [name, items.filter(({ VideoClass }) => VideoClass === name)])) } }
  },
}
