/*
 * Keeps one storage state, fed by events and by answers to read, and tells its listeners whenever
 * it is set. Both can arrive in any order, so a read notes which events came while it waited.
 */
import type { LocalCodeStorageRpcs } from "#shared/desktop/local-code-storage/rpc.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { onEvents } from "../../../../base/rpc/index.ts"
import { afterEvent, afterRead, type StorageState } from "./storageState.ts"

/** The figures of the main process, followed while somebody looks at them. */
export class FollowedStorage {
  readonly #runtime: RpcRuntime<typeof LocalCodeStorageRpcs>
  readonly #listeners = new Listeners()
  #state: StorageState = null
  /** False where nothing is measured. */
  #isMeasured = true
  /** What was heard since the latest question. */
  #heard = { supersededByMain: false, updatedDuringRead: false }

  constructor(runtime: RpcRuntime<typeof LocalCodeStorageRpcs>) {
    this.#runtime = runtime
  }

  /**
   * Arrow functions keep their this, so these can be handed on by themselves.
   */
  readonly getState = (): StorageState => this.#state
  readonly isMeasured = (): boolean => this.#isMeasured

  readonly subscribe = this.#listeners.subscribe

  /** Gives the function that ends it. What is known stays. */
  readonly follow = (): (() => void) => {
    // Listens before it reads, so that events during the read are noticed.
    const stop = onEvents(this.#runtime.subscription("localCodeStorage.events"), (event) => {
      if (event.type === "scan") this.#heard.updatedDuringRead = true
      else this.#heard.supersededByMain = true
      this.#set(afterEvent(this.#state, event, Date.now()))
    })
    void this.read()
    return stop
  }

  readonly read = async (): Promise<void> => {
    const heard = { supersededByMain: false, updatedDuringRead: false }
    // The event handler marks this same object while the answer is awaited. A later read puts
    // another in its place, which makes this answer outdated.
    this.#heard = heard
    const answer = await this.#runtime.command("localCodeStorage.read").catch(() => null)
    // Asked again meanwhile.
    if (heard !== this.#heard) return
    if (!answer?.ok) {
      const message = "The local app server did not answer"
      // An event that superseded the read has already set a newer state, which a failure must not
      // replace.
      if (!heard.supersededByMain) this.#set({ status: "unavailable", message })
      return
    }
    // Set before the state, because #set tells the listeners and they may ask isMeasured at once.
    this.#isMeasured = answer.value !== null
    if (!answer.value) {
      this.#set(null)
      return
    }
    const { state, shouldRefresh } = afterRead(this.#state, answer.value, Date.now(), heard)
    this.#set(state)
    if (shouldRefresh) await this.refresh()
  }

  /** Measures again. False when nobody does. */
  readonly refresh = async (): Promise<boolean> => {
    const answer = await this.#runtime.command("localCodeStorage.refresh").catch(() => null)
    return answer?.ok === true
  }

  #set(state: StorageState): void {
    this.#state = state
    this.#listeners.tell()
  }
}
