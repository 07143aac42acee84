import {
  EMPTY_BROWSER_STATE,
  type BrowserNavigation,
  type BrowserState
} from "#shared/desktop/modules/index.ts"
import type { SubscriptionSnapshot, SubscriptionStore } from "#shared/desktop/rpc/index.ts"

class FakeSubscription implements SubscriptionStore<unknown> {
  readonly #listeners = new Set<() => void>()
  #snapshot: SubscriptionSnapshot<unknown> = { status: "loading" }

  getSnapshot = () => this.#snapshot
  subscribe = (listener: () => void) => {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }
  ready = async () => {}
  tell(value: unknown): void {
    this.#snapshot = { status: "ready", value, stale: false }
    for (const hear of this.#listeners) hear()
  }
}

/** The browser's side in the main process, as the panel sees it. It says where it was sent to. */
export class FakeBrowserRpc {
  readonly asked: { readonly tag: string; readonly payload: unknown }[] = []
  /** What becomes of the next address that somebody types. */
  answer: BrowserNavigation = { status: "navigated" }
  readonly #subscriptions = {
    State: new FakeSubscription(),
    PanelRequests: new FakeSubscription(),
    Found: new FakeSubscription()
  }

  constructor(state: Partial<BrowserState> = {}) {
    this.show(state)
  }

  show(state: Partial<BrowserState>): void {
    this.#subscriptions.State.tell({ ...EMPTY_BROWSER_STATE, ...state })
  }

  tell(tag: "PanelRequests" | "Found", value: unknown): void {
    this.#subscriptions[tag].tell(value)
  }

  subscription = (tag: "State" | "PanelRequests" | "Found") => this.#subscriptions[tag]
  command = async (tag: string, payload: unknown) => {
    // Where the panel's place is differs from window to window.
    if (tag !== "SetLayout") this.asked.push({ tag, payload })
    return { ok: true, value: this.answer }
  }
}
