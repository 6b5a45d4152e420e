/*
 * Simulates the directory in which the app looks up a clinic and the address of its server.
 * `answer` handles all requests: `centerlogin` issues a token, and the other operations need one.
 * Customers come from `addCustomer`, and enquiries are only collected for whoever holds the
 * object. Its reply codes are numbers of its own, unlike the clinic's '001'.
 */
import { randomUUID } from 'node:crypto'
import { appSettings } from './app-settings'
import type { Answer } from './operation'
import { page, type Asked } from './query'

const success = 1200

/** A clinic's system in the directory. */
interface Customer {
  id: number
  salecustomcode: string
  customfullname: string
  /** 3: active. */
  status: number
  Status_Name: string
  /** 2: listed publicly. */
  usetype: number
  /** The address of its server, if it differs from the directory's. */
  ip?: string
}

export class ControlCentre {
  readonly customers: Customer[] = []
  readonly enquiries: Asked[] = []
  readonly version = {
    zxapkversion: '0.1.0,0.1.0',
    apkpath: '',
    versionInfo: '',
    updateType: 'solicit',
  }
  /**
   * Tokens stay valid as long as this object exists.
   */
  readonly #tokens = new Set<string>()

  addCustomer(customfullname: string, salecustomcode: string, usetype = 2, ip?: string): void {
    // The key `ip` is left out when there is no address. Stored as undefined, it would override
    // the default address in `#find`.
    this.customers.push({ id: this.customers.length + 1, salecustomcode, customfullname, status: 3, Status_Name: '正式使用', usetype, ...(ip && { ip }) })
  }

  answer(operation: string, params: Asked, token: string | undefined, origin: string): Answer {
    if (operation === 'centerlogin') return this.#signIn(params)
    if (!token || !this.#tokens.has(token)) return { code: 1401, msg: '请先登录控制中心' }
    if (operation === 'salecustomer/list') return this.#find(params, origin)
    // An unknown ID gives an empty object with the code for success.
    if (operation === 'salecustomer/info') return { code: success, msg: '', data: this.customers.find(({ id }) => id === Number(params.id)) ?? {} }
    if (operation === 'appSetupInfo') return { code: success, msg: '', data: this.version }
    if (operation === 'salecustomer/insert') {
      this.enquiries.push(params)
      return { code: success, msg: '提交成功' }
    }
    return { code: 1404, msg: `没有 ${operation} 这个操作` }
  }

  #signIn({ loginname, passwordsalt }: Asked): Answer {
    const account = appSettings.controlCentre
    if (loginname !== account.loginname || passwordsalt !== account.passwordsalt) {
      return { code: 1403, msg: '用户名或密码错误' }
    }
    const Token = randomUUID()
    this.#tokens.add(Token)
    return { code: success, msg: '', data: { Token } }
  }

  #find({ keyword, status, usetype, pageNum, pageSize }: Asked, origin: string): Answer {
    // A keyword must equal the whole code but may be any part of the name. Missing conditions let
    // all customers through.
    const found = this.customers.filter((customer) =>
      (keyword === undefined || customer.salecustomcode === keyword || customer.customfullname.includes(keyword))
      && (!status || customer.status === Number(status))
      && (!usetype || customer.usetype === Number(usetype)))
    // The customer is spread last, so its own `ip` wins over the default under `origin`. `total`
    // counts the matches before paging.
    const list = page(found, pageNum, pageSize).map((customer) => ({ ip: `${origin}/clinic`, ...customer }))
    return { code: success, msg: '', data: { total: found.length, list } }
  }
}
