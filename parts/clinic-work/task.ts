/*
 * Reads the three parts of a task in parallel and combines them into the data of its form. Missing
 * texts become empty strings and missing lists become empty arrays.
 */
import { ifGiven } from '../../core/ask'
import type { AskOptions, Page } from '../../core/page'
import type { TaskForm } from '../../records/clinic-work'

/** Reads a task with its objects and executors. `toShow`: the task is complete enough if the server refuses the executors. */
export async function readTask(request: Page['request'], ID: number, { toShow, ...options }: AskOptions & { toShow?: boolean } = {}): Promise<TaskForm> {
  const whole = { SterilizeID: ID, page: -1, rows: -1 }
  // If one of the requests fails, the whole reading fails, except for executors that are refused
  // with `toShow`. The caller's `options` apply to the task and its objects, but not to the
  // executors.
  const [{ data }, objects, executors] = await Promise.all([
    request('SterilizeManageInfo', { ID }, options),
    request('SterilizeManageObjectList', whole, options),
    toShow ? ifGiven(request('SterilizeExcutorList', whole, { quiet: 'refused' })) : request('SterilizeExcutorList', whole),
  ])
  // The defaults replace only undefined, so null stays null.
  const { PlanName = '', SterlizeMethod, SterlizeMethod_Name = '', Note = '', SterlizeCycle = '', SterlizeFlag, SterlizeFlag_Name = '' } = data
  return {
    PlanName, SterlizeMethod, SterlizeMethod_Name, Note, SterlizeCycle, SterlizeFlag, SterlizeFlag_Name,
    objects: (objects.data.items ?? []).map(({ SterilizeObjectID, SterilizeObject }) => ({ ID: SterilizeObjectID, name: SterilizeObject })),
    executors: (executors?.data.items ?? []).map(({ UserID, User }) => ({ ID: UserID, name: User })),
  }
}
