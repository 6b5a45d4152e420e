/*
 * Compares the bytes of the QR print commands, written as hex, with fixed sequences.
 */
import { expect, test } from 'vitest'
import { printQr } from './qr-code'

const hex = (bytes: Uint8Array) => Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join(' ')

test('the commands of a QR code contain the length of its text', () => {
  expect(hex(printQr('AB'))).toBe('1b 61 01 1d 28 6b 05 00 31 50 30 41 42 1d 28 6b 03 00 31 45 30 1d 28 6b 03 00 31 43 08 1d 28 6b 03 00 31 51 30')
  // The length covers 300 letters and 3 further bytes: 303 is 0x012f, sent low byte first. The
  // slice skips the 3 centring bytes.
  expect(hex(printQr('A'.repeat(300)).slice(3, 8))).toBe('1d 28 6b 2f 01')
})

test('blank lines come before a QR code', () => expect(hex(printQr('AB', 3).slice(0, 6))).toBe('1b 64 03 1b 61 01'))
