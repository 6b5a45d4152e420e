import { text } from '../../core/text'
import type { Heading } from '../../core/whole-receipt'
import type { ToothMap } from '../tooth'

export type ReceiptName = 'visit' | 'consent' | 'registration' | 'fee' | 'cardUse' | 'cardSale' | 'issue' | 'purchase' | 'prepaid'

/** A row of the preview: one text at the left, one at the right edge. */
export interface PreviewRow {
  left?: string
  right?: string
  tone?: 'strong' | 'warn'
  teeth?: ToothMap
  /** Begins a new block. */
  apart?: boolean
}

export interface Receipt {
  title: string
  /** Which of the organisation's print texts stands on top. */
  header: Heading
  preview: PreviewRow[]
  /** What is printed, for 32 columns. */
  lines: string[]
}

export const rule = '─'.repeat(16)

/** Lines and rows that are left out where there is nothing to say. */
export const present = <One>(all: (One | '' | 0 | false | undefined)[]): One[] => all.filter(Boolean) as One[]

interface Guest { PatientName?: string; Sex_Name?: string; Mobile?: string; DocumentCode?: string }

const nameOf = ({ PatientName, Sex_Name, Mobile }: Guest) => text`${PatientName} ${Sex_Name} ${Mobile}`
export const guestLine = (guest: Guest): string => text`${nameOf(guest)}  档案号:${guest.DocumentCode}`
export const guestRow = (guest: Guest): PreviewRow => ({ left: nameOf(guest), right: text`档案号：${guest.DocumentCode}` })
