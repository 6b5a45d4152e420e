import { text } from '../../lib/text'
import type { PatientNote } from '../patient-record'
import type { ToothMap } from '../tooth'
import type { Heading } from './whole-receipt'

export type ReceiptName = 'visit' | 'consent' | 'registration' | 'fee' | 'cardUse' | 'cardSale' | 'issue' | 'purchase' | 'prepaid'

/** A row of the preview, with a text at each edge. */
export interface PreviewRow {
  left?: string
  right?: string
  tone?: 'strong' | 'warn'
  teeth?: ToothMap
  /** Starts a new block. */
  apart?: boolean
}

export interface Receipt {
  title: string
  /** The organisation's print text that is the receipt's header. */
  header: Heading
  preview: PreviewRow[]
  /** The printed lines, formatted for 32 columns. */
  lines: string[]
}

export const separator = '─'.repeat(16)

/** Removes the lines and rows that are empty. */
export const withoutEmptyLines = <One>(all: (One | '' | 0 | false | undefined)[]): One[] => all.filter(Boolean) as One[]

const nameOf = ({ PatientName, Sex_Name, Mobile }: Partial<PatientNote>) => text`${PatientName} ${Sex_Name} ${Mobile}`
export const guestLine = (guest: Partial<PatientNote>): string => text`${nameOf(guest)}  档案号:${guest.DocumentCode}`
export const guestRow = (guest: Partial<PatientNote>): PreviewRow => ({ left: nameOf(guest), right: text`档案号：${guest.DocumentCode}` })
