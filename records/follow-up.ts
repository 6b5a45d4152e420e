import type { CodeList } from './kept'
import { mayBeUndone, type Undoing } from './organisation'
import { table } from './table'

export const FeedbackState: CodeList = { 0: '未回访', 1: '已回访' }
/** What came of a follow-up that is done. */
export const FeedbackHandle: CodeList = { 0: '已回访并预约', 1: '已回访并再回访', 2: '已回访' }

/** A call to a guest after a visit. */
const followUp = {
  PatientID: 0,
  ServerRecordID: 0,
  /** Who is to call. */
  DoctorID: 0,
  FeedbackDayofPlay: '',
  FeedbackContent: '',
  Note: '',
  FeedbackState: 0,
  FeedbackHandle: 0,
  FeedbackResult: '',
  ActionNote: '',
  /** Who called, once it is done. */
  UpdateUser: 0,
  Updatetime: '',
}

export const tables = {
  followUps: table('ReturnRecord', followUp, { lists: { OrgID: '', FeedbackState: '' } }),
}

type FollowUp = Readonly<Record<'FeedbackState' | 'DoctorID' | 'CreateUser', number> & Record<'Createtime' | 'Updatetime', string>>

export const isFollowedUp = ({ FeedbackState }: Pick<FollowUp, 'FeedbackState'>): boolean => FeedbackState === 1

/** What may still be done about a follow-up. */
export function followUpOffers(record: FollowUp, userID: number, undoing: Undoing) {
  const isDone = isFollowedUp(record)
  const isHis = [record.DoctorID, record.CreateUser].includes(userID)
  return {
    change: !isDone,
    deletion: !isDone && isHis && mayBeUndone(record.Createtime, undoing),
    handling: !isDone || mayBeUndone(record.Updatetime, undoing),
  }
}
