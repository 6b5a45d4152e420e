/*
 * Handles the organisations and the settings kept for them: system name, business settings, print
 * texts, the SMS account and workstations. Most settings live in tables with an OrgID, where the
 * row is found by the OrgID parameter or else by the caller's organisation. The list of valid
 * organisations is exported separately, as it has to work before login. The SMS password is
 * replaced by a placeholder on reading, and updates recognise that placeholder.
 */
import type { OperationName } from '../../records/catalogue'
import { passwordKept } from '../../records/user'
import { entity } from '../entity'
import { readable } from '../names'
import { Refusal, type Call, type OpenOperation, type Operations } from '../operation'
import { needRight, organisationsOf } from '../rights'
import type { Row, Table } from '../table'

/** The organisation's only record in a table. Created on first use. */
function ofOrganisation<Fields extends object>(table: Table<Fields>, { params, orgID }: Pick<Call, 'params' | 'orgID'>): Row<Fields> {
  // A missing, zero, negative or non-numeric OrgID selects the caller's organisation.
  const asked = Number(params.OrgID) > 0 ? Number(params.OrgID) : orgID
  // Even reading the settings may add a row here, so callers can rely on getting one.
  return table.rows.find(({ OrgID }) => OrgID === asked) ?? table.add({ OrgID: asked } as Partial<Row<Fields>>)
}

/** Registration needs the list of organisations before there is an account. */
export const openOperations: Partial<Record<OperationName, OpenOperation>> = {
  OrgList({ clinic }) {
    // Only the ID and the name are given out, since the caller has no account yet.
    const items = clinic.organisations.rows.filter(({ IsNowValid }) => IsNowValid).map(({ ID, OrgName }) => ({ ID, OrgName }))
    return { data: { items }, records: items.length }
  },
}

export const operations: Operations = {
  ...entity('organisations', {
    filters: {
      UserID(org, asked, { clinic }) {
        const user = clinic.users.find(asked)
        return !!user && organisationsOf(clinic, user).has(org.ID)
      },
    },
  }),

  // The system settings are shared by the whole clinic, while Register belongs to the caller's
  // organisation.
  AppSetupInfo: ({ clinic, orgID }) => ({
    data: { ...clinic.appSetup, Register: clinic.organisations.find(orgID)?.Register ?? 0 },
  }),
  AppSetupUpdate({ clinic, params }) {
    clinic.appSetup.PersonalizedSystemName = params.PersonalizedSystemName ?? ''
    return { msg: '更新成功!' }
  },

  SettingInfo(call) {
    // This flag is stored with the organisation, not with the business settings. It is joined to
    // them here and split off again in SettingUpdate.
    const { QueryOtherOrgPtnFlag } = call.clinic.organisations.find(call.orgID)!
    return { data: readable({ ...ofOrganisation(call.clinic.businessSettings, call), QueryOtherOrgPtnFlag }, call.clinic) }
  },
  SettingUpdate(call) {
    const { QueryOtherOrgPtnFlag, ...params } = call.params
    // The birthday greeting can be changed without this right.
    if (Object.keys(call.params).some((name) => name !== 'BirthdayMessageSale')) needRight(call, 'BaseSetup')
    const { businessSettings, organisations } = call.clinic
    Object.assign(ofOrganisation(businessSettings, call), businessSettings.read(params))
    // Left out of the request, the flag keeps its value.
    if (QueryOtherOrgPtnFlag !== undefined) organisations.find(call.orgID)!.QueryOtherOrgPtnFlag = Number(QueryOtherOrgPtnFlag)
    return { msg: '更新成功!' }
  },

  PrintSetupInfo({ clinic, params, orgID }) {
    // Unlike the business settings, missing print texts aren't created, and the answer is an empty
    // object.
    const texts = clinic.printSetups.rows.find(({ OrgID }) => OrgID === (Number(params.OrgID) || orgID))
    return { data: texts ? readable(texts, clinic) : {} }
  },

  MessageSettingInfo({ clinic, params, orgID }) {
    const account = clinic.messageAccounts.rows.find(({ OrgID }) => OrgID === (Number(params.OrgID) || orgID))
    // An empty password stays empty, so a form can tell whether one has been set.
    return { data: account ? { ...account, MessagePassword: account.MessagePassword && passwordKept } : {} }
  },
  MessageSettingUpdate(call) {
    const { clinic, params: { msgSign, MessagePassword, payMoney, payTag, ...params } } = call
    if (payTag) {
      // With payTag the request is a top-up. It finds the account by organisation, adds payMoney
      // to the balance and leaves the other settings alone.
      const paying = clinic.messageAccounts.rows.find(({ OrgID }) => OrgID === (Number(params.OrgID) || call.orgID))
      if (!paying) throw new Refusal('您还未设置过账户和密码!')
      paying.balance += Number(payMoney)
      return { msg: '充值成功!' }
    }
    const account = clinic.messageAccounts.find(params.ID)
    if (!account) throw new Refusal('您还未设置过账户和密码!')
    Object.assign(account, clinic.messageAccounts.read(params))
    // The signature is stored inside the brackets. An empty one leaves the stored signature as it
    // is.
    if (msgSign) account.sign = `【${msgSign}】`
    // A form that returns the placeholder must not overwrite the real password. An empty value
    // doesn't clear it either.
    if (MessagePassword && MessagePassword !== passwordKept) account.MessagePassword = MessagePassword
    return { msg: '更新成功!' }
  },

  ...entity('workstations', { ownOrganisation: true }),
}
