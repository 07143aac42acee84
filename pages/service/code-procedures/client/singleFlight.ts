import { getCodeSubscriptionKey } from "./getCodeSubscriptionKey.ts"

/** A stream for what another one listens to already takes its place: that one ends before. */
export function singleFlight(EventSourceClass: typeof EventSource): typeof EventSource {
  const open = new Map<string, EventSource>()
  return class extends EventSourceClass {
    readonly #key: string

    constructor(url: string | URL, init?: EventSourceInit) {
      const { href } = new URL(url, location.href)
      const key = getCodeSubscriptionKey(href)
      // As if the server had ended it, so that its reader hears of it.
      open.get(key)?.dispatchEvent(new Event("return"))
      super(href, init)
      this.#key = key
      open.set(key, this)
    }

    override close(): void {
      super.close()
      if (open.get(this.#key) === this) open.delete(this.#key)
    }
  }
}
