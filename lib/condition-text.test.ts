import { expect, test } from 'vitest'
import { conditionText } from './condition-text'

test.each([
  ['林晓雯', '林晓雯'],
  [{ all: '所有技师' }, '所有技师'],
  [{ of: '口腔内科', all: '所有项目' }, '口腔内科 - 所有项目'],
  // Takings without a technician have no name.
  [null, ''],
])('the condition %j reads "%s"', (condition, text) => expect(conditionText(condition)).toBe(text))
