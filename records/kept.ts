import type { Code } from '../lib/values'

/** The fields that the server adds to every record. */
export type Kept = {
  ID: number
  OrgID: number
  CreateUser: number
  Createtime: string
}

/** The texts of codes. */
export type CodeList = Readonly<Record<Code, string>>

export const YesOrNo: CodeList = { 0: '否', 1: '是' }
