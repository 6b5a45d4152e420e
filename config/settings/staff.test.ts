import { expect, test } from 'vitest'
import { User_manage } from './staff'

test.each([['林晓雯', {}], [undefined, {}], ['林雯', { LoginName: '林雯' }]])('who is called 林晓雯 and saved as %s signs in as before, or by his new name', (UserName, sent) => {
  expect(User_manage.page_infoText.alsoSent({ UserName }, {}, { UserName: '林晓雯' })).toEqual(sent)
})
