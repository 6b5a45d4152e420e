const order = new Intl.Collator('zh-CN-u-co-pinyin')
/** The first character of each initial in the order of a pinyin dictionary. */
const firsts = [...'吖八嚓咑妸发旮哈丌咔垃妈拏喔妑七呥仨他屲夕丫帀']
const letters = 'abcdefghjklmnopqrstwxyz'

/** Surnames with a special pronunciation. */
const surnames: Readonly<Record<string, string>> = { 曾: 'z', 单: 's', 仇: 'q', 解: 'x', 查: 'z', 翟: 'z', 区: 'o' }

/** The pinyin initials of a name, e.g. zw for 张伟. */
export const initials = (name = ''): string =>
  name.replace(/^./, (first) => surnames[first] ?? first).replace(/[\u4e00-\u9fa5]/g, (character) => letters[firsts.findLastIndex((first) => order.compare(first, character) <= 0)] ?? '').toLowerCase()
