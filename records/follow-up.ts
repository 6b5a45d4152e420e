import type { CodeList } from './fields'
import { mayBeUndone, type Undoing } from './organisation'
import { table } from './table'

export const FeedbackState: CodeList = { 0: '未回访', 1: '已回访' }
/** The result of a completed follow-up. */
export const FeedbackHandle: CodeList = { 0: '已回访并预约', 1: '已回访并再回访', 2: '已回访' }

/** A follow-up call to a guest after a visit. */
const followUp = {
  PatientID: 0,
  ServerRecordID: 0,
  /** The employee who should call. */
  DoctorID: 0,
  FeedbackDayofPlay: '',
  FeedbackContent: '',
  Note: '',
  FeedbackState: 0,
  FeedbackHandle: 0,
  FeedbackResult: '',
  ActionNote: '',
  /** The employee who called. */
  UpdateUser: 0,
  Updatetime: '',
}

export const tables = {
  followUps: table('ReturnRecord', followUp, { lists: { OrgID: '', FeedbackState: '' } }),
}

type FollowUp = Readonly<Record<'FeedbackState' | 'DoctorID' | 'CreateUser', number> & Record<'Createtime' | 'Updatetime', string>>

export const isFollowedUp = ({ FeedbackState }: Pick<FollowUp, 'FeedbackState'>): boolean => FeedbackState === 1

/** The actions that are available for a follow-up. */
export function followUpOffers(record: FollowUp, userID: number, undoing: Undoing) {
  const isDone = isFollowedUp(record)
  const isOwn = [record.DoctorID, record.CreateUser].includes(userID)
  return {
    change: !isDone,
    deletion: !isDone && isOwn && mayBeUndone(record.Createtime, undoing),
    handling: !isDone || mayBeUndone(record.Updatetime, undoing),
  }
}
