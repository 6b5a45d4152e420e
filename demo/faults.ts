import type { OperationName } from '../records/catalogue'

/** An operation, or one of the two stores for uploads. */
export type Target = OperationName | 'file' | 'oss'

interface Refused {
  code: string | number
  msg: string
}

/** Failures that a test can cause. */
export class Faults {
  #held = new Map<Target, { left: number; release: Promise<void> }>()
  #refusals = new Map<Target, Refused>()
  #gone = new Set<Target | 'all'>()
  #unheard = new Map<Target, Target | undefined>()

  /** Delays requests until the returned function is called. */
  hold(target: Target, requests = Infinity): () => void {
    let release = () => {}
    this.#held.set(target, { left: requests, release: new Promise((resolve) => (release = resolve)) })
    return () => {
      this.#held.delete(target)
      release()
    }
  }

  refuse(target: Target, code: string | number, msg: string): void {
    this.#refusals.set(target, { code, msg })
  }

  /** Fails without a reply and without carrying out the request. The app's own files stay available. */
  unreachable(target: Target | 'all'): void {
    this.#gone.add(target)
  }

  /** Carries out the request but drops the reply. From then on, `next` is unreachable. */
  loseAnswer(target: Target, next?: Target): void {
    this.#unheard.set(target, next)
  }

  clear(): void {
    this.#held.clear()
    this.#refusals.clear()
    this.#gone.clear()
    this.#unheard.clear()
  }

  /** Whether the reply to a request that has been carried out is dropped. */
  dropsAnswer(target: Target): boolean {
    const next = this.#unheard.get(target)
    if (next) this.unreachable(next)
    return this.#unheard.has(target)
  }

  async meet(target: Target): Promise<'gone' | Refused | undefined> {
    const held = this.#held.get(target)
    if (held && held.left-- > 0) await held.release
    if (this.#gone.has('all') || this.#gone.has(target)) return 'gone'
    return this.#refusals.get(target)
  }
}
