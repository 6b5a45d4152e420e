/*
 * Stores one film under a separate name for each entry of the library and adds the matching video
 * records.
 */
import { readFileSync } from 'node:fs'
import type { Clinic } from '../clinic'

const library = [
  { VideoType: 1, VideoClass: '术后须知', VideoName: '拔牙后注意事项' },
  { VideoType: 1, VideoClass: '术后须知', VideoName: '种植后护理' },
  { VideoType: 1, VideoClass: '口腔护理', VideoName: '正确刷牙方法' },
  { VideoType: 2, VideoClass: '1，档案部分', VideoName: '1，新建客人档案' },
  { VideoType: 3, VideoClass: '1，档案部分', VideoName: '1，手机建档' },
  { VideoType: 3, VideoClass: '2，预约部分', VideoName: '1，手机预约' },
]

/** The clinic's video library. All videos are the same short film. */
export function seedVideos({ videos, uploads }: Clinic): void {
  // The file is read once, and the uploads share this one array, so changing it in place would
  // change each video.
  const bytes = new Uint8Array(readFileSync(new URL('film.mp4', import.meta.url)))
  library.forEach((video, at) => {
    // The name is both the key in `uploads` and the record's reference, so the two must stay
    // equal. The first video becomes 1.mp4.
    const FileName = `videotmp/anhe/${at + 1}.mp4`
    uploads.set(FileName, { bytes, type: 'video/mp4' })
    videos.add({ ...video, FileName, FileSize: bytes.length })
  })
}
