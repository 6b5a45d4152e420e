/*
 * Holds the phrase classes of a text as shelves in one reactive object, together with the selected
 * class and department. Every change of department and every added phrase goes through
 * loader.load, which reloads all shelves, while choosing a subclass reloads just its own shelf.
 * The requests read library.department when they are built, so it has to be set before a load
 * starts.
 */
import { reactive } from 'vue'
import { usePage } from '../../core/page'
import type { Choice } from '../../lib/pickers'
import { faultOf } from '../../lib/verify'
import { stop, toast } from '../../platform/dialogs'
import { waitFor } from '../../platform/overlay'
import { pickItems } from '../../platform/pickers'
import { showWaiting } from '../../platform/waiting'
import type { Params } from '../../records/catalogue'
import type { Phrase, PhraseClass } from '../../records/phrases'
import { useLoader } from '../../ui'
import { askUntilSent } from '../../ui/ask-and-send'

/** A class of phrases and those that are displayed. */
interface Shelf {
  flow: PhraseClass
  phrases: Phrase[]
  /** The subclasses and the selected one. */
  subclasses: Phrase[]
  subclass?: Phrase
  /**
   * The number of the latest load, by which load recognises outdated replies.
   */
  asked: number
}

/** The phrases for a text, by class. Some classes are divided by charge category and subclass. */
export function usePhraseLibrary(flows: readonly PhraseClass[], DepartmentID?: number) {
  const { request, newRecord, openView } = usePage()
  const library = reactive({
    shelves: flows.map((flow): Shelf => ({ flow, phrases: [], subclasses: [], asked: 0 })),
    /** The index of the selected class. */
    at: 0,
    department: { value: DepartmentID ?? 0, text: '' },
  })
  let departments: Choice<number>[] = []

  /** The parameters for the selected position within a class. */
  const place = ({ FlowLevel }: PhraseClass, subclass?: Phrase): Params => ({
    ...(FlowLevel > 0 && library.department.value ? { DepartmentID: library.department.value } : {}),
    ...(FlowLevel === 2 && subclass ? { ParentID: subclass.ID } : {}),
  })

  /** Loads a class, by default with the last selected subclass or the first one. Ignores replies to earlier requests. */
  async function load(shelf: Shelf, chosen?: Phrase) {
    const { flow } = shelf
    const asked = ++shelf.asked
    const ask = async (filter: Params) =>
      (await request('ThesaurusList', { CaseFlow: flow.ID, ...filter, sidx: 'Createtime', sord: 'desc' })).data?.items ?? []
    const isDeep = flow.FlowLevel === 2
    // A chosen subclass comes from the list already on the shelf, so that list is reused.
    // Otherwise a class of level 2 asks for its subclasses first, which are the records with
    // ParentID 0.
    const subclasses = !isDeep || chosen ? shelf.subclasses : await ask({ DepartmentID: library.department.value, ParentID: 0 })
    // The old selection is looked up by ID because the reloaded list has new objects. With
    // subclasses 5 and 8 and 8 selected, 8 stays selected; if 8 is gone, 5 takes its place.
    const subclass = chosen ?? subclasses.find(({ ID }) => ID === shelf.subclass?.ID) ?? subclasses[0]
    // Without a subclass, place would leave out ParentID and the request wouldn't be limited to
    // one, so the shelf stays empty instead.
    const phrases = isDeep && !subclass ? [] : await ask(place(flow, subclass))
    // If load 2 starts while load 1 is waiting, the late reply to 1 finds asked at 2 and is
    // dropped. The three values are set together, so the phrases always belong to the selected
    // subclass.
    if (asked === shelf.asked) Object.assign(shelf, { subclasses, subclass, phrases })
  }

  async function loadDepartments() {
    const { data } = await request('DepartmentList')
    departments = (data?.items ?? []).map(({ ID, DepartmentName }) => ({ value: ID, text: DepartmentName }))
    // Replaces the initial department, whose text is empty, with the one that has a name. If the
    // list doesn't contain it, the ID stays in use.
    library.department = departments.find(({ value }) => value === library.department.value) ?? library.department
  }

  const loader = useLoader(() => Promise.all(library.shelves.map((shelf) => load(shelf))))
  // Needed only for the department's name, so the phrases don't wait for it.
  if (library.department.value) void loadDepartments()

  return Object.assign(library, {
    loader,

    show(at: number) {
      library.at = at
    },

    async chooseDepartment() {
      if (!departments.length) await waitFor(loadDepartments())
      const [chosen] = (await pickItems(departments, { chosen: library.department.value })) ?? []
      // Covers a cancelled picker as well as an entry with the value 0, which means that no
      // department is set.
      if (!chosen?.value) return
      const before = library.department
      library.department = chosen
      // If loading fails, the old department returns, so that the name on display and later
      // requests match the phrases still on the shelves.
      await loader.load().finally(showWaiting('加载中...')).catch((error: unknown) => {
        library.department = before
        throw error
      })
    },

    async chooseSubclass(shelf: Shelf) {
      const choices = shelf.subclasses.map((subclass) => ({ value: subclass.ID, text: subclass.ThesaurusName, subclass }))
      const [chosen] = (await pickItems(choices, { chosen: shelf.subclass?.ID })) ?? []
      if (chosen?.subclass) await load(shelf, chosen.subclass as Phrase).finally(showWaiting('加载中...'))
    },

    /** Saves the text as a phrase of the selected class. Asks for a subclass if the class needs one and has none. */
    async add(text: string) {
      const { flow, subclass } = library.shelves[library.at]!
      const isFiled = Boolean(library.department.value)
      const make = newRecord('ThesaurusNew')
      // Without a department, the phrase is stored with its class alone, even if a subclass is
      // selected.
      const store = async (ThesaurusName: string, filter: Params = isFiled ? place(flow, subclass) : {}) =>
        toast((await make({ CaseFlow: flow.ID, ThesaurusName, ...filter })).msg ?? '新建成功!')

      if (flow.FlowLevel === 2 && isFiled && !subclass) {
        const nameFault = (name: string) => faultOf(name, ['require', 'StrMaxLength:30'], '请最多输入30个字符，不可为空！')
        const asked = { title: '添加范文小类', placeholder: '请在此处填写' }
        // A subclass is a record of the same kind with ParentID 0. For department 12 the filter is
        // DepartmentID 12 and ParentID 0, which is what load asks for.
        const isAdded = await askUntilSent(asked, nameFault, (name) => store(name, { ...place(flow), ParentID: 0 }))
        if (!isAdded) return
      } else {
        if (!text) stop('请先输入内容!')
        await store(text)
      }
      await loader.load()
    },

    openSettings() {
      const { flow, subclass } = library.shelves[library.at]!
      const { value, text } = library.department
      // A missing department or subclass is passed as -1; `||` is needed for the department
      // because its empty value is 0, not undefined.
      return openView({
        url: 'app/setting/Thesauru',
        id: 'Thesauru',
        extras: {
          fliter: { ID: flow.ID },
          FlowLevel: flow.FlowLevel,
          CaseFlow: flow.CaseFlow,
          pagetitle: flow.CaseFlow,
          DepartmentID: value || -1,
          DepartmentID_Name: text ?? '',
          ParentID: subclass?.ID ?? -1,
        },
      })
    },
  })
}

export type PhraseLibrary = ReturnType<typeof usePhraseLibrary>
