/** What the clinic's server adds to every record that it keeps. */
export type Kept = {
  ID: number
  OrgID: number
  CreateUser: number
  Createtime: string
}

/** Stands for a choice from one of the clinic's lists: a number, or a text like "01" or "CHN". */
export type Code = number | string

/** The texts of a code, as the clinic's dictionary names them. */
export type CodeList = Readonly<Record<Code, string>>

export const YesOrNo: CodeList = { 0: '否', 1: '是' }
