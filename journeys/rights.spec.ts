/*
 * Takes rights away one entry at a time and checks that the matching action disappears or is
 * refused, in the app and by the clinic. guardedPages supplies, for each page, how to open it and
 * which action needs which rights. Each round revokes, opens the page again, checks and grants
 * again, so the next one starts with full rights.
 */
import type { Page } from '@playwright/test'
import { rightRecords } from '../records/right-groups'
import type { Right } from '../records/rights'
import type { Demo } from '../demo'
import { signInTo } from '../demo/testing'
import { guardedPages } from './support/guarded-pages'
import { enterOn } from './support/opener'
import { row } from './support/screens'
import { wholeName } from './support/sign-in'
import { expect, test } from './support/test'

/** Changes the user's rights and signs in again. */
async function grant(phone: Page, demo: Demo, rights: readonly Right[], Held: 0 | 1) {
  // Rights are kept in two places. The clinic decides by its own rows, the app by the copy in
  // localStorage, so both are changed. The user must have signed in before, or there is no copy to
  // extend.
  for (const right of rights) {
    const { ID: OperationID } = rightRecords.find(({ OperationCode }) => OperationCode === right)!
    demo.clinic.userRights.replace((row) => row.OperationID === OperationID, [{ UserID: 1, OrgID: 1, OperationID, Held }])
  }
  await phone.evaluate(([codes, held]) => {
    const all = JSON.parse(localStorage.getItem('GetAuth')!)
    localStorage.setItem('GetAuth', JSON.stringify({ ...all, ...Object.fromEntries(codes.map((code) => [code, held])) }))
  }, [rights, Held] as const)
}

const refused = '您无权限进行此操作！'

for (const [name, find] of Object.entries(guardedPages)) {
  test(`actions that need a right are hidden or refused without it: ${name}`, async ({ phone, demo }) => {
    const { url, extras, shared, behind = [], guarded } = find(demo.clinic)
    const button = (name: string | RegExp) => {
      const wanted = { ...wholeName(name), disabled: false }
      // An action can be a button, a field, a link or a tab. Disabled ones don't count as
      // available.
      const roles = (['textbox', 'link', 'tab'] as const).map((role) => phone.getByRole(role, wanted))
      return roles.reduce((all, one) => all.or(one), phone.getByRole('button', wanted)).first()
    }
    const open = async () => {
      await phone.evaluate((opening) => window.visit(opening), { url, extras })
      await expect(phone.getByText(shared).or(button(shared)).filter({ visible: true }).first()).toBeVisible()
      for (const name of behind) await button(name).tap()
    }
    await enterOn(phone, demo, 'journeys/pages/tour')
    await open()
    for (const { name } of guarded) await expect(button(name)).toBeVisible()

    for (const { name, needs, asks, refusal } of guarded) {
      const rights = [needs].flat()
      await grant(phone, demo, rights, 0)
      await open()
      // Only actions that share none of the revoked rights must remain visible.
      const others = guarded.filter((other) => other.name !== name && ![other.needs].flat().some((right) => rights.includes(right)))
      for (const other of others) await expect(button(other.name)).toBeVisible()
      if (refusal) {
        await row(phone, name).or(button(name)).first().tap()
        await expect(phone.getByText(refusal)).toBeVisible()
      } else await expect(button(name), `${name} without ${rights}`).toHaveCount(0)
      if (asks) expect(asks(signInTo(demo.clinic)), `${name} without ${rights}`).toMatchObject({ code: '002', msg: refused })
      await grant(phone, demo, rights, 1)
    }
    // With all rights back, the clinic may still answer with another error, but not with the
    // refusal.
    for (const { name, asks } of guarded) if (asks) expect(asks(signInTo(demo.clinic)).msg, `${name}`).not.toBe(refused)
  })
}
