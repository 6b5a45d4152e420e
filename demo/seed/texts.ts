import type { Clinic } from '../clinic'

export function seedTexts(clinic: Clinic): void {
  const flows = [['主诉', 'ChiefComplaint', 0], ['现病史', 'PresentIllness', 0], ['检查', 'Check', 1], ['诊断', 'Diagnosis', 1], ['治疗', 'Treatment', 2], ['医嘱', 'Advice', 0]] as const
  flows.forEach(([CaseFlow, CaseFlowCode, FlowLevel], at) => clinic.caseFlows.add({ CaseFlow, CaseFlowCode, FlowLevel, OrderNumber: at + 1 }))
  const say = (CaseFlow: number, ThesaurusName: string, DepartmentID = 0, ParentID = 0) =>
    clinic.phrases.add({ CaseFlow, ThesaurusName, DepartmentID, ParentID }).ID
  for (const text of ['牙齿疼痛数日', '要求洁牙', '刷牙时牙龈出血', '牙齿缺损要求修复']) say(1, text)
  for (const text of ['冷热刺激痛，无自发痛', '近一周夜间自发痛']) say(2, text)
  for (const text of ['龋坏达牙本质深层，探诊敏感', '叩痛（+），松动Ⅰ度']) say(3, text, 1)
  for (const text of ['深龋', '慢性牙髓炎', '慢性根尖周炎']) say(4, text, 1)
  const filling = say(5, '充填', 1)
  for (const text of ['去净腐质，备洞，树脂分层充填，调𬌗抛光', '垫底后充填']) say(5, text, 1, filling)
  for (const text of ['24小时内勿用患侧咀嚼', '术后两小时内勿进食，当日勿漱口', '如有不适随诊']) say(6, text)

  const greetings = clinic.messageTemplates.add({ ContentType: 1, Content: '节日问候' }).ID
  clinic.messageTemplates.add({ ParentID: greetings, Content: '节日快乐！愿您笑口常开，牙齿健康。' })
  const reminders = clinic.messageTemplates.add({ ContentType: 1, Content: '就诊提醒' }).ID
  clinic.messageTemplates.add({ ParentID: reminders, Content: '您好，您的复诊时间到了，请提前与我们预约。' })

  clinic.dentureLabs.add({ FinishedFactoryName: '无锡精工义齿厂', ContactPerson: '钱师傅', Mobile: '13900001001' })
  clinic.dentureLabs.add({ FinishedFactoryName: '佳美义齿', ContactPerson: '冯经理', Mobile: '13900001002' })
  clinic.suppliers.add({ ProviderName: '康达医疗器械', ContactPerson: '许经理', Mobile: '13900001003' })
  clinic.suppliers.add({ ProviderName: '齿科材料商行', IsValid: 0 })
  clinic.manufacturers.add({ ManufactorName: '洁雅口腔用品厂' })
  clinic.platforms.add({ PlatformName: '城市生活网', Connection: '400-000-0000' })
}
