/*
 * Gathers the areas of the settings module into one table, from which a screen is found by area
 * and step.
 */
import { PrepayType, Prefertype } from './settings/cards'
import { Department } from './settings/charges'
import { MessageSetting } from './settings/messages'
import { DataControl, DocumentCode, Orgset, PrintSetup } from './settings/organisation'
import { cooperation } from './settings/partners'
import { Patient } from './settings/patient'
import { Performance, SettingCP } from './settings/performance'
import { Thesauru } from './settings/phrases'
import { Product } from './settings/products'
import { Auth_statistics, Role_statistics, Roleset } from './settings/roles'
import { Useset } from './settings/shifts'
import { User_manage } from './settings/staff'
import type { Table } from './types'

/**
 * The keys are the middle part of screen names, as in 'settings.PrepayType.page_add'. Renaming one
 * means changing the routes that name it.
 */
export const settings: Table = {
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
}
