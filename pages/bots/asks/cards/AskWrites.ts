import { PageStore } from "../../../service/account-change/index.ts"
import type { AskWrite } from "./AskCardProps.ts"

export interface ItemWrite<Item> extends AskWrite {
  /** The ask as this leaves it. Null where nobody knows whether it has counted. */
  readonly item: Item | null
}

interface BegunWrite {
  /** Nothing else was done with the ask since. */
  readonly isLatest: () => boolean
  /** There is an answer. */
  readonly end: () => void
}

/** A service may take an answer and never say so. Then the card is there again, and tells of it. */
const SLOW_WRITE_MS = 8000

/**
 * What people have done with asks, by key. It outlives the page with the inbox: a write may fail when its user has gone
 * elsewhere.
 */
export class AskWrites<Item> extends PageStore<ReadonlyMap<string, ItemWrite<Item>>> {
  constructor() {
    super(new Map())
  }

  note(key: string, write: ItemWrite<Item>): void {
    this.set(new Map(this.get()).set(key, write))
  }

  /** Shows the ask as done at once. */
  begin(key: string, write: Omit<ItemWrite<Item>, "state">): BegunWrite {
    let sending: ItemWrite<Item> = { ...write, state: "sending" }
    this.note(key, sending)
    const isLatest = (): boolean => this.get().get(key) === sending
    const timer = setTimeout(() => {
      if (!isLatest()) return
      sending = { ...sending, item: null }
      this.note(key, sending)
    }, SLOW_WRITE_MS)
    return { isLatest, end: () => clearTimeout(timer) }
  }
}
