const order = new Intl.Collator('zh-CN-u-co-pinyin')
/** The first character of each letter, as a dictionary sorts them. */
const firsts = [...'吖八嚓咑妸发旮哈丌咔垃妈拏喔妑七呥仨他屲夕丫帀']
const letters = 'abcdefghjklmnopqrstwxyz'

/** Surnames that are read otherwise than the same character elsewhere. */
const surnames: Readonly<Record<string, string>> = { 曾: 'z', 单: 's', 仇: 'q', 解: 'x', 查: 'z', 翟: 'z', 区: 'o' }

/** A name's short form: the letters that its characters are pronounced with, as in zw for 张伟. */
export const initials = (name = ''): string =>
  name.replace(/^./, (first) => surnames[first] ?? first).replace(/[\u4e00-\u9fa5]/g, (character) => letters[firsts.findLastIndex((first) => order.compare(first, character) <= 0)] ?? '').toLowerCase()
