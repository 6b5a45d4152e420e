/*
 * Fills the clinic with its wording, which is the parts of a visit's record, ready phrases, visit
 * templates and messages, and with its business partners. Phrases and template texts name their
 * part by the number in `flows`. Where entries form a tree, the parent is added first, because its
 * children need the ID that `add` returns.
 */
import type { Clinic } from '../clinic'

/** The parts of a visit's record. The app refers to some of them by number. */
const flows = [
  [1, '原病史', 'Original-Medical-History', 0], [2, '家族史', 'Family-History', 0], [3, '过敏药物', 'Allergic-Drugs', 0],
  [4, '检查', 'Check', 1], [5, '图像文档', 'Image-Document', 0], [6, '主诉', 'Chief-Complaint', 0], [7, '现病史', 'Present-Illness', 0], [8, '既往史', 'Past-History', 0],
  [9, '辅助检查', 'Aid-Check', 0], [10, '诊断', 'Diagnose', 1], [11, '计划', 'Plan', 1], [12, '处置', 'Treatment', 2],
  [13, '医嘱', 'Doctor-Advice', 0], [14, '预约', 'Predate', 0], [15, '回访内容', 'FollowUp-Detail', 0],
  [16, '回访反馈', 'FollowUp-Feedback', 0], [18, '加工内容', 'Outmade-Detail', 0], [19, '色号', 'Color', 0],
  [20, '加工材料', 'Outmade-Material', 0], [21, '保健内容', 'HealthPlan', 0],
] as const

/**
 * These phrases belong to no department. Parts 4, 10 and 12 are absent here, as `seedTexts` adds
 * theirs for department 1.
 */
const phrases: readonly (readonly [flow: number, ...texts: string[]])[] = [
  [1, '高血压，服药控制', '糖尿病', '体健'],
  [3, '青霉素', '头孢类', '无'],
  [5, '术前口内照', '术后口内照', '全景片', '根尖片'],
  [6, '牙齿疼痛数日', '要求洁牙', '刷牙时牙龈出血', '牙齿缺损要求修复'],
  [7, '冷热刺激痛，无自发痛', '近一周夜间自发痛'],
  [13, '24小时内勿用患侧咀嚼', '术后两小时内勿进食，当日勿漱口', '如有不适随诊'],
  [14, '复诊，请提前十分钟到店', '洁牙', '拆线'],
  [15, '询问术后有无肿痛', '提醒复诊时间'],
  [18, '全瓷单冠', '三单位桥'],
  [19, 'A2', 'A3', 'B2'],
  [20, '氧化锆', '铸瓷'],
  [21, '洁牙及口腔检查'],
]

/** Templates for visits: category, name and the text of each part. */
const templates: readonly (readonly [category: number, name: string, parts: Readonly<Record<number, string>>])[] = [
  [1, '深龋充填', {
    6: '右下后牙食物嵌塞数月', 7: '进食冷热时酸痛，去除刺激后即缓解，无自发痛', 4: '龋坏达牙本质深层，探诊敏感，叩痛（-），无松动', 10: '深龋',
    11: '去腐后树脂充填', 12: '局麻下去净腐质，垫底，树脂分层充填，调磨抛光', 13: '24小时内勿用患侧咀嚼，如有持续疼痛随诊',
  }],
  [1, '慢性牙髓炎', { 6: '牙齿疼痛数日', 10: '慢性牙髓炎' }],
  [5, '智齿拔除', { 6: '智齿反复肿痛', 13: '术后两小时内勿进食，当日勿漱口，一周后拆线' }],
]

export function seedTexts(clinic: Clinic): void {
  // The ID is given explicitly because the numbers have a gap: 18 follows 16. Numbering by
  // position would move the later parts away from their phrases.
  for (const [ID, CaseFlow, CaseFlowCode, FlowLevel] of flows) clinic.caseFlows.add({ ID, CaseFlow, CaseFlowCode, FlowLevel, OrderNumber: ID })
  // Returns the new ID, so that a phrase can become the parent of others. Zero stands for no
  // department and no parent.
  const say = (CaseFlow: number, ThesaurusName: string, DepartmentID = 0, ParentID = 0) =>
    clinic.phrases.add({ CaseFlow, ThesaurusName, DepartmentID, ParentID }).ID
  for (const [flow, ...texts] of phrases) for (const text of texts) say(flow, text)
  for (const text of ['龋坏达牙本质深层，探诊敏感', '叩痛（+），松动Ⅰ度']) say(4, text, 1)
  for (const text of ['深龋', '慢性牙髓炎', '慢性根尖周炎']) say(10, text, 1)
  // A heading whose ID the two treatment texts below take as their parent.
  const filling = say(12, '充填', 1)
  for (const text of ['去净腐质，备洞，树脂分层充填，调磨抛光', '垫底后充填']) say(12, text, 1, filling)

  for (const [ParentID, NameOrDetail, parts] of templates) {
    // `ParentID` has two meanings in this table: the category for a template, and the template's
    // ID for one of its texts. `Type` is set just on the template.
    const { ID } = clinic.templateRows.add({ Type: 1, ParentID, NameOrDetail })
    // Object keys are strings, so they are turned back into numbers. Integer keys come out in
    // ascending order, however they were written: the first template stores part 4 before 6 and 7.
    for (const [CaseFlow, text] of Object.entries(parts)) clinic.templateRows.add({ ParentID: ID, CaseFlow: Number(CaseFlow), NameOrDetail: text })
  }

  // The topic is a row of its own, and the message below hangs on its ID.
  const greetings = clinic.messageTemplates.add({ ContentType: 1, Content: '节日问候' }).ID
  clinic.messageTemplates.add({ ParentID: greetings, Content: '节日快乐！愿您笑口常开，牙齿健康。' })
  const reminders = clinic.messageTemplates.add({ ContentType: 1, Content: '就诊提醒' }).ID
  clinic.messageTemplates.add({ ParentID: reminders, Content: '您好，您的复诊时间到了，请提前与我们预约。' })

  clinic.dentureLabs.add({ FinishedFactoryName: '无锡精工义齿厂', ContactPerson: '钱师傅', Mobile: '13900001001' })
  clinic.dentureLabs.add({ FinishedFactoryName: '佳美义齿', ContactPerson: '冯经理', Mobile: '13900001002' })
  clinic.suppliers.add({ ProviderName: '康达医疗器械', ContactPerson: '许经理', Mobile: '13900001003' })
  // Marked as not valid, so the suppliers include one in each state.
  clinic.suppliers.add({ ProviderName: '齿科材料商行', IsValid: 0 })
  clinic.manufacturers.add({ ManufactorName: '洁雅口腔用品厂' })
  clinic.platforms.add({ PlatformName: '城市生活网', Connection: '400-000-0000' })
}
