import {
  EMPTY_BROWSER_STATE,
  type BrowserNavigation,
  type BrowserState
} from "#shared/desktop/modules/index.ts"
import type { SubscriptionSnapshot, SubscriptionStore } from "#shared/desktop/rpc/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"

class FakeSubscription implements SubscriptionStore<unknown> {
  readonly #listeners = new Listeners()
  #snapshot: SubscriptionSnapshot<unknown> = { status: "loading" }

  getSnapshot = () => this.#snapshot
  subscribe = this.#listeners.subscribe
  ready = async () => {}
  tell(value: unknown): void {
    this.#snapshot = { status: "ready", value, stale: false }
    this.#listeners.tell()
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
