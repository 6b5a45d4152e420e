import { setTimeout as wait } from 'node:timers/promises'
import type { OperationName } from '../core/catalogue'

/** An operation, or one of the two stores that take uploads. */
export type Target = OperationName | 'file' | 'oss'

export interface Refused {
  code: string | number
  msg: string
}

/** What a test makes go wrong. */
export class Faults {
  #delays = new Map<Target, number>()
  #refusals = new Map<Target, Refused>()
  #gone = new Set<Target | 'all'>()
  #unheard = new Set<Target>()

  delay(target: Target, milliseconds: number): void {
    this.#delays.set(target, milliseconds)
  }

  refuse(target: Target, code: string | number, msg: string): void {
    this.#refusals.set(target, { code, msg })
  }

  /** The connection breaks off without an answer. The app's own files stay reachable. */
  unreachable(target: Target | 'all'): void {
    this.#gone.add(target)
  }

  /** The operation is carried out, and its answer never arrives. */
  loseAnswer(target: Target): void {
    this.#unheard.add(target)
  }

  clear(): void {
    this.#delays.clear()
    this.#refusals.clear()
    this.#gone.clear()
    this.#unheard.clear()
  }

  isUnheard = (target: Target): boolean => this.#unheard.has(target)

  async meet(target: Target): Promise<'gone' | Refused | undefined> {
    const delay = this.#delays.get(target)
    if (delay) await wait(delay, undefined, { ref: false })
    if (this.#gone.has('all') || this.#gone.has(target)) return 'gone'
    return this.#refusals.get(target)
  }
}
