/*
 * Manages sterilisation work and the account book, mainly through `entity`. The objects and
 * executors of a task are rows in two link tables, so the operations that create and update tasks
 * are extended with `saveChosen`, and two separate lists return those rows with names. Account
 * entries are totalled by direction.
 */
import { entity, list } from '../entity'
import { linesIn } from '../known'
import { sum } from '../money'
import type { Call, Operations } from '../operation'

const tasks = entity('sterilisationTasks', { ownOrganisation: true })

/** Saves a task's objects or executors, which are sent as text: [{"ID":3,"Select":1}]. */
function saveChosen(call: Call, SterilizeID: number): void {
  const { clinic, params: { SterlizeObject, SterlizeExcutor } } = call
  const ids = (parameter: string) => linesIn(call, parameter, { Select: 1 }).map(({ ID }) => Number(ID))
  const isOld = (row: { SterilizeID: number }) => row.SterilizeID === SterilizeID
  // A list that isn't sent leaves the stored rows alone. One that is sent replaces the task's
  // previous rows, and an empty one clears them; rows of other tasks stay.
  if (SterlizeObject !== undefined) clinic.taskObjects.replace(isOld, ids('SterlizeObject').map((SterilizeObjectID) => ({ SterilizeID, SterilizeObjectID })))
  if (SterlizeExcutor !== undefined) clinic.taskExecutors.replace(isOld, ids('SterlizeExcutor').map((UserID) => ({ SterilizeID, UserID })))
}

/** Sterilisation, and the book of daily income and expenses. */
export const operations: Operations = {
  ...entity('sterilisationMethods', {
    usedBy: [['sterilisationTasks', 'SterlizeMethod', '该消毒方法正在使用，不能删除！']],
  }),
  ...entity('sterilisationObjects', {
    usedBy: [['taskObjects', 'SterilizeObjectID', '该消毒对象正在使用，不能删除！']],
  }),
  ...tasks,
  SterilizeManageNew(call) {
    const answer = tasks.SterilizeManageNew!(call)
    // The links need the number of the new task, so the task is created first.
    saveChosen(call, answer.ID!)
    return answer
  },
  SterilizeManageUpdate(call) {
    saveChosen(call, Number(call.params.ID))
    return tasks.SterilizeManageUpdate!(call)
  },
  SterilizeManageObjectList: (call) => list(call, call.clinic.taskObjects.rows, {
    // The link row holds just the object's number. The name is looked up for each reply, so a
    // renamed object shows its new name.
    view: ({ SterilizeObjectID }, { clinic }) => ({ SterilizeObject: clinic.sterilisationObjects.find(SterilizeObjectID)?.SterilizeObject }),
  }),
  SterilizeExcutorList: (call) => list(call, call.clinic.taskExecutors.rows, {
    listed: ({ UserID_Name }) => ({ User: UserID_Name, UserName: UserID_Name }),
  }),
  ...entity('sterilisationRecords', {
    ownOrganisation: true,
    // Looked up through the record's task, and undefined if that task is gone.
    view: ({ SterlizeID }, { clinic }) => ({ PlanName: clinic.sterilisationTasks.find(SterlizeID)?.PlanName }),
  }),

  ...entity('accountTypes', {
    usedBy: [['accountEntries', 'Type', '该记账类别已有账务记录，不能删除！']],
  }),
  ...entity('accountEntries', {
    ownOrganisation: true,
    // Without the right, an entry is open to changes just for the three people recorded on it.
    mayChange: ({ Operator, ChargePerson, CreateUser }, { rights, user }) =>
      Boolean(rights.KeepAccountsEdit) || [Operator, ChargePerson, CreateUser].includes(user.ID),
    totals(rows) {
      // Flag 1 is an expense and 0 an income: entries of 30 with flag 0, and 20 and 5 with flag 1,
      // give 30 in and 25 out.
      const total = (flag: number) => sum(rows, (row) => (row.InComeOrExpensesFlag === flag ? row.TotalMoney : 0))
      return { outTotalMoney: total(1), inTotalMoney: total(0) }
    },
  }),

}
