/*
 * Signs users in, registers them and changes their password or phone number in the tables of the
 * clinic that comes with the call. Registration takes two steps that share `clinic.checkCodes`:
 * the first swaps the code sent to the phone for a token, and the second uses that token. A
 * refused request throws `Refusal`, so the checks stand before the changes they protect.
 */
import { randomUUID } from 'node:crypto'
import type { OperationName } from '../../records/catalogue'
import type { Clinic } from '../clinic'
import { sendCheckCode, useCheckCode } from '../sms'
import { uploadDirectory } from '../stored-files'
import { Refusal, type OpenCall, type OpenOperation, type Operations } from '../operation'

/**
 * In milliseconds, to be added to `getTime()`: 30 * 60,000 is 1,800,000.
 */
const minutes = 60_000

/**
 * The first row whose login name or phone number fits wins. Without `name &&`, an empty name would
 * match a user whose phone number is empty.
 */
function findUser(clinic: Clinic, name: string | undefined) {
  return clinic.users.rows.find(({ LoginName, Mobile }) => name && (LoginName === name || Mobile === name))
}

function proveNumber({ clinic, params }: OpenCall) {
  sendCheckCode(clinic, params.Mobile)
  return { msg: '发送成功' }
}

/** Operations without a sign-in. */
export const openOperations: Partial<Record<OperationName, OpenOperation>> = {
  Login({ clinic, params, origin }) {
    const user = findUser(clinic, params.LoginName?.trim())
    if (!user || user.PasswordSalt !== params.PasswordSalt) throw new Refusal('用户名或密码错误！')
    const Token = randomUUID()
    clinic.sessions.set(Token, { userID: user.ID })
    return {
      data: {
        Token,
        UserID: user.ID,
        UserName: user.UserName,
        OrgID: user.OrgID,
        OrgName: clinic.organisations.find(user.OrgID)?.OrgName,
        ...clinic.storage,
        OssPath: clinic.storage.ServerMode ? uploadDirectory : `${origin}/oss/`,
        QueryFlag: JSON.stringify(clinic.queryFlag),
      },
    }
  },

  GetMessageCheck: proveNumber,
  ModifyPwdMsgCheck: proveNumber,

  Regist_App1({ clinic, params: { Mobile = '', CheckCode } }) {
    if (findUser(clinic, Mobile)) throw new Refusal('该手机号已注册，请直接登录！')
    useCheckCode(clinic, Mobile, CheckCode)
    const CheckToken = randomUUID()
    // The token replaces the number's entry, so the second step can check it with the same
    // `useCheckCode` as a sent code.
    clinic.checkCodes.set(Mobile, { code: CheckToken, until: clinic.now().getTime() + 30 * minutes })
    return { data: { CheckToken } }
  },

  Regist_App2({ clinic, params }) {
    const { Mobile = '', CheckToken, UserName = '', PasswordSalt = '', LoginNote = '', OrgID } = params
    if (!clinic.organisations.find(OrgID)) throw new Refusal('请选择所属单位')
    if (!UserName || PasswordSalt.length < 6) throw new Refusal('请填写姓名和至少6位密码！')
    if (findUser(clinic, UserName)) throw new Refusal('该用户名已被使用！')
    // Comes after the other checks, so a name that is taken or a short password doesn't cost the
    // user the token.
    useCheckCode(clinic, Mobile, CheckToken)
    const { ID } = clinic.users.add({ LoginName: UserName, UserName, PasswordSalt, LoginNote, Mobile, OrgID: Number(OrgID) })
    return { ID, msg: '注册成功' }
  },

  ModifyPwd({ clinic, params: { UserIdOrMobile, CheckCode, PasswordSalt = '' } }) {
    // A login name or phone number takes precedence over an ID with the same digits.
    const user = findUser(clinic, UserIdOrMobile) ?? clinic.users.find(UserIdOrMobile)
    if (!user) throw new Refusal('该手机号未注册！')
    if (PasswordSalt.length < 6) throw new Refusal('请输入至少6位密码！')
    // The code must belong to the number on record, also if the user was found by login name or
    // ID.
    useCheckCode(clinic, user.Mobile, CheckCode)
    user.PasswordSalt = PasswordSalt
    return { msg: '密码设置成功' }
  },
}

export const operations: Operations = {
  BindingPhone({ clinic, user, params: { Mobile = '', CheckCode, PasswordSalt } }) {
    if (PasswordSalt !== undefined && PasswordSalt !== user.PasswordSalt) throw new Refusal('原密码错误！')
    const owner = findUser(clinic, Mobile)
    // Users may bind their own number again. The comparison is by identity, so `user` must be the
    // table's row and not a copy.
    if (owner && owner !== user) throw new Refusal('该手机号已被其他用户绑定！')
    useCheckCode(clinic, Mobile, CheckCode)
    user.Mobile = Mobile
    return { msg: '绑定成功' }
  },

  /** `file`: the picture's address in one of the stores. */
  delOssFile({ clinic, params: { file = '' } }) {
    // Tries the query parameter, then the part after `/oss/`, then the whole text:
    // `/oss/a%20b.png` gives `a%20b.png`, which is decoded to `a b.png`.
    const path = /[?&]img_file_path=([^&]+)/.exec(file)?.[1] ?? file.split('/oss/')[1] ?? file
    clinic.uploads.delete(decodeURIComponent(path))
    return { msg: '删除成功!' }
  },

  /** Signs in a desktop computer that shows the scanned code. */
  LoginScan({ params }) {
    if (!params.Code?.trim()) throw new Refusal('二维码无效！')
    return { msg: '登录成功' }
  },
}
