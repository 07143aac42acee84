import type { BrowserService } from "./BrowserService.ts"

/** How long a closed tab can be opened again with the pages that it had. */
const REOPEN_MS = 30 * 60_000

type Browser = Pick<BrowserService, "close" | "publishViewState" | "sleep">

/** Tabs that the user has closed and may want back. The agent and the next start see nothing of them. */
export class ClosedTabs {
  readonly #service: Browser
  readonly #timers = new Map<string, NodeJS.Timeout>()

  constructor(service: Browser) {
    this.#service = service
  }

  has(instanceId: string): boolean {
    return this.#timers.has(instanceId)
  }

  /** Its page ends at once: nobody wants to hear it any longer. */
  add(instanceId: string): void {
    this.#service.sleep(instanceId)
    clearTimeout(this.#timers.get(instanceId))
    const timer = setTimeout(() => this.#forget(instanceId), REOPEN_MS)
    this.#timers.set(instanceId, timer.unref())
    this.#service.publishViewState()
  }

  comeBack(instanceId: string): void {
    clearTimeout(this.#timers.get(instanceId))
    if (this.#timers.delete(instanceId)) this.#service.publishViewState()
  }

  /** No tab comes back after the app's end. */
  forgetAll(): void {
    for (const instanceId of this.#timers.keys()) this.#forget(instanceId)
  }

  #forget(instanceId: string): void {
    clearTimeout(this.#timers.get(instanceId))
    this.#timers.delete(instanceId)
    this.#service.close(instanceId)
  }
}
