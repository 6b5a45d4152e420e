/*
 * Checks that a login name is sent only when the user's name is sent and differs.
 */
import { expect, test } from 'vitest'
import { User_manage } from './staff'

test.each([['林晓雯', {}], [undefined, {}], ['林雯', { LoginName: '林雯' }]])('the login name follows a changed name: 林晓雯 saved as %s also sends %j', (UserName, sent) => {
  expect(User_manage.page_infoText.alsoSent({ UserName }, {}, { UserName: '林晓雯' })).toEqual(sent)
})
