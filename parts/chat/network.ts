import { onScopeDispose, shallowRef, watch, type Ref } from 'vue'
import { usePage } from '../../core/page'
import { choose, toast } from '../../platform/dialogs'
import { connection } from '../../platform/network'
import { overlayOn } from '../../platform/overlay'

/** Tells the user of a conversation when the phone loses its network and when it is back. `isOpen`: the connection to the chat server. */
export function useNetworkWatch(isOpen: Readonly<Ref<boolean>>) {
  const { window: own, inFront } = usePage()

  /** Returns whether the phone has a network. If not, a dialog lets the user check again. */
  function hasNetwork(fault = '网络连接出错...'): boolean {
    if (connection() !== 'none') return true
    void choose(`${fault}\n请检查`, '', ['刷新页面'], { warning: true, contentAlign: 'center' }).then((again) => again !== undefined && hasNetwork())
    return false
  }

  const ends = new AbortController()
  onScopeDispose(() => ends.abort())
  addEventListener('offline', () => inFront.value && hasNetwork('网络已断开...'), ends)
  addEventListener('online', () => {
    if (!inFront.value) return
    overlayOn(own)?.leave()
    toast('网络已恢复')
  }, ends)

  const isBack = shallowRef(false)
  watch(isOpen, (now) => {
    isBack.value = now
    setTimeout(() => (isBack.value = false), 1000)
  })
  /** The state of the connection, for the title. */
  const mark = () => (isOpen.value ? isBack.value ? ' (已连接)' : '' : ' (未连接)')

  return { hasNetwork, mark }
}
