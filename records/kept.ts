/** What the clinic's server adds to every record that it keeps. */
export type Kept = {
  ID: number
  OrgID: number
  CreateUser: number
  Createtime: string
}

/** The texts of a code, as the clinic's dictionary names them. */
export type CodeList = Readonly<Record<number, string>>

export const YesOrNo: CodeList = { 0: '否', 1: '是' }
