/*
 * Takes the first image that `fileShow` lists for a guest's thumbnail, if any.
 */
import { fileShow } from '../../core/stored-files'

export const guestPhoto = (guest?: { FileDirectory?: string; PhotoThumbnailFile?: string }): string | undefined =>
  fileShow(guest?.FileDirectory, guest?.PhotoThumbnailFile).imglist[0]?.filepath_stand
