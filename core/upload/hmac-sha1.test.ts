import { createHmac } from 'node:crypto'
import { expect, it } from 'vitest'
import { hmacSha1 } from './hmac-sha1'

// Secrets of up to 89 bytes pass the 64 of a block, so keys are tested both as they are and hashed
// first.
it('hmacSha1 agrees with the standard for texts and keys of every length', () => {
  for (let length = 0; length < 200; length++) {
    const text = '诊所 policy '.repeat(20).slice(0, length)
    const secret = 'k3y+/='.repeat(20).slice(0, length % 90)
    expect(hmacSha1(secret, text)).toBe(createHmac('sha1', secret).update(text).digest('base64'))
  }
})
