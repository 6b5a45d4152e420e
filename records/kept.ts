/** The fields that the server adds to every record. */
export type Kept = {
  ID: number
  OrgID: number
  CreateUser: number
  Createtime: string
}

/** A code from one of the clinic's lists: a number, or a text like "01" or "CHN". */
export type Code = number | string

/** The texts of codes. */
export type CodeList = Readonly<Record<Code, string>>

export const YesOrNo: CodeList = { 0: '否', 1: '是' }
