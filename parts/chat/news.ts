import { showNotify } from 'vant'
import { watch, type Ref } from 'vue'
import { useChat } from '../../core/chat'
import { notifyAway } from '../../platform/away'
import { topWindow } from '../../platform/page-window'
import { open } from '../../platform/windows'

/** Tells of new messages wherever the user works. Answers how many conversations wait. */
export function watchNews(openList: () => void): Readonly<Ref<number>> {
  const chat = useChat()
  watch(chat.news, (news) => {
    if (!news) return
    const { row: { visitorid, id: rowID, precontent = '' }, name } = news
    const text = `${name}：${precontent}`
    if (document.hidden) return notifyAway(name, precontent)
    if (topWindow().address === 'app/chat/chat_list') return
    showNotify({
      type: 'primary',
      message: text.length > 40 ? `${text.slice(0, 40)}…` : text,
      onClick: () => {
        if (topWindow().address === 'app/main') openList()
        open({ url: 'app/chat/chatting', id: `chatting-${visitorid}`, extras: { visitorid, name, rowID, PatientID: chat.guests.value[visitorid]?.ID } }, topWindow())
      },
    })
  })
  return chat.unread
}
