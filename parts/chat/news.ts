/*
 * Turns each new chat message into an announcement that opens its conversation when tapped. A
 * hidden document gets it through `notifyAway`, a visible one as a short bar at the top. Nothing
 * appears while the app is locked or the list of conversations is in front.
 */
import { closeNotify, showNotify } from 'vant'
import { onScopeDispose, watch, type Ref } from 'vue'
import { endChat, useChat } from '../../core/chat'
import { openTab } from '../../core/main-tabs'
import { isLocked } from '../../core/sign-in-again'
import { notifyAway, takeBackNotices } from '../../platform/away'
import { topWindow } from '../../platform/page-window'
import { open } from '../../platform/windows'
import './news.css'

/** Announces new messages on all pages while the main frame exists. Returns the number of conversations with unread messages. */
export function watchNews(openList: () => void): Readonly<Ref<number>> {
  const chat = useChat()
  onScopeDispose(() => {
    endChat()
    void takeBackNotices()
  })
  // With `immediate`, news that is already there at the call is announced too.
  watch(chat.news, (news) => {
    if (!news || isLocked()) return
    const { row: { visitorid, id: rowID, precontent = '' }, name } = news
    const text = `${name}：${precontent}`
    const answer = () => {
      closeNotify()
      // The app can lock between the announcement and the tap.
      if (isLocked()) return
      // On the main page the list is opened first, then the conversation.
      if (topWindow().address === 'app/main') openList()
      open({ url: 'app/chat/chatting', id: `chatting-${visitorid}`, extras: { visitorid, name, rowID, PatientID: chat.guests.value[visitorid]?.ID } }, topWindow())
    }
    if (document.hidden) return notifyAway(name, precontent, answer)
    const { address } = topWindow()
    if (address === 'app/chat/chat_list' || (address === 'app/main' && openTab.value === 'messageList')) return
    // A text of 41 characters is cut to 40 and an ellipsis.
    showNotify({ type: 'primary', className: 'chat-news', duration: 1500, message: text.length > 40 ? `${text.slice(0, 40)}…` : text, onClick: answer })
  }, { immediate: true })
  return chat.unread
}
