import type { CodeList } from './kept'

export const MobileType: CodeList = { 0: '到店客人', 1: '登记客人', 2: '会员' }

/** An SMS that was sent. `MsgType` 2 is a birthday greeting. */
export const message = { ObjectMobile: '', Receive: '', Detail: '', MsgType: 0, SendTime: '' }

/** A text for SMS (`ContentType` 0) or a class of such texts (1). */
export const messageTemplate = { ParentID: 0, ContentType: 0, Content: '' }
