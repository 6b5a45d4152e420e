import { expect, test } from 'vitest'
import { callQueue, queueTabs, queueTechnicians } from './call-queue'

/** The states of the numbers, the index of the current one, the available actions, and why no number can be called. */
test.each([
  ['nobody has come', [], -1, 'call', '当前无挂号'],
  ['one waits', [0], -1, 'call', undefined],
  ['one is called', [4, 1, 0], 1, 'arrival call', undefined],
  ['the last one is called', [1], 0, 'arrival call', undefined],
  ['one is treated, another waits', [2, 0], 0, 'call', undefined],
  ['the last one is treated', [4, 3, 2], 2, 'finish', undefined],
  ['one was passed over', [4, 3], -1, 'call', '存在过号客人，请先恢复排号后再叫号'],
  ['all are done', [4, 4], -1, 'call', '当前无未到店客人'],
])('a queue where %s offers $3', (_case, states, current, offered, fault) => {
  // `RegisterNo` falls as the index rises, so `current` is shown to follow the order of the input
  // and not of the numbers. `at` makes the match visible, with -1 for no match.
  const numbers = states.map((CallFlag, at) => ({ CallFlag, at, RegisterNo: 9 - at }))
  const queue = callQueue(numbers)
  expect(queue.current?.at ?? -1).toBe(current)
  expect(Object.entries(queue.offers).filter(([, is]) => is).map(([name]) => name).join(' ')).toBe(offered)
  expect(queue.callFault).toBe(fault)
})

// The numbers run from 9 down to 3, so the first tab has to sort 8, 7 and 4 into 4, 7, 8. Number 6
// (state 2) and number 3 (state 9) are in no tab.
test('no tab lists a guest who is with the technician, or one with an unknown state', () => {
  const queue = callQueue([4, 1, 0, 2, 3, 0, 9].map((CallFlag, at) => ({ CallFlag, RegisterNo: 9 - at })))
  expect(queueTabs.map(({ name }) => queue.listed(name).map(({ RegisterNo }) => RegisterNo))).toEqual([[4, 7, 8], [9], [5]])
})

// The first row of an ID decides: 7 starts with an empty name, so its later named row is dropped
// too. 李明 and 刘洋 share an initial and keep their input order.
test('technicians are listed once and by pinyin, without those who have no name', () => {
  const rows = [[5, '王丽'], [2, '张伟'], [7, ''], [3, '李明'], [5, '阿强'], [7, '阿强'], [9, '刘洋']] as const
  const listed = queueTechnicians(rows.map(([RegisterDoctorID, RegisterDoctorName]) => ({ RegisterDoctorID, RegisterDoctorName })))
  expect(listed.map(({ RegisterDoctorName }) => RegisterDoctorName)).toEqual(['李明', '刘洋', '王丽', '张伟'])
})
