import type { Table } from '../types'
import { PrepayType, Prefertype } from './cards'
import { Department } from './charges'
import { MessageSetting } from './messages'
import { DataControl, DocumentCode, Orgset, PrintSetup } from './organisation'
import { cooperation } from './partners'
import { Patient } from './patient'
import { Performance, SettingCP } from './performance'
import { Thesauru } from './phrases'
import { Product } from './products'
import { Auth_statistics, Role_statistics, Roleset } from './roles'
import { Useset } from './shifts'
import { User_manage } from './staff'

/** The clinic's settings. */
export const settings = {
  Patient,
  cooperation,
  Department,
  Product,
  PrepayType,
  Prefertype,
  SettingCP,
  Performance,
  Thesauru,
  Useset,
  DataControl,
  DocumentCode,
  PrintSetup,
  Orgset,
  MessageSetting,
  User_manage,
  Roleset,
  Auth_statistics,
  Role_statistics,
} satisfies Table
