import { randomUUID } from "node:crypto"
import type { AlertAnswer, AlertCard } from "#shared/desktop/alerts/rpc.ts"

export type AlertResolution =
  | { readonly type: "action"; readonly actionId: string }
  | { readonly type: "dismissed" }
  /** Whoever raised it has taken it away again. */
  | { readonly type: "closed_by_raiser" }
  /** The window could not show it. */
  | { readonly type: "failed" }

export interface RaisedAlert {
  readonly alertId: string
  readonly resolution: Promise<AlertResolution>
  readonly close: () => void
}

interface OpenAlert {
  readonly card: AlertCard
  readonly resolve: (resolution: AlertResolution) => void
}

/** Questions that people see while they work in other programs: one at a time, the others wait. */
export class Alerts {
  readonly #show: (card: AlertCard | null) => void
  #open: OpenAlert[] = []

  /** `show` puts a card on the screen, or takes the last one away. */
  constructor(show: (card: AlertCard | null) => void) {
    this.#show = show
  }

  /** Another one would have to wait. */
  get isShowing(): boolean {
    return this.#open.length > 0
  }

  raise(alert: Omit<AlertCard, "alertId">): RaisedAlert {
    const alertId = randomUUID()
    const { promise: resolution, resolve } = Promise.withResolvers<AlertResolution>()
    this.#open.push({ card: { ...alert, alertId }, resolve })
    if (this.#open.length === 1) this.#showFirst()
    return { alertId, resolution, close: () => this.#settle(alertId, { type: "closed_by_raiser" }) }
  }

  respond({ alertId, actionId }: AlertAnswer): void {
    const answer =
      actionId === null ? { type: "dismissed" as const } : { type: "action" as const, actionId }
    this.#settle(alertId, answer)
  }

  /** The window is gone: whoever asked must not wait for ever. */
  fail(): void {
    const [first] = this.#open
    if (first) this.#settle(first.card.alertId, { type: "failed" })
  }

  #settle(alertId: string, resolution: AlertResolution): void {
    const settled = this.#open.find(({ card }) => card.alertId === alertId)
    if (!settled) return
    const wasShown = settled === this.#open[0]
    this.#open = this.#open.filter((alert) => alert !== settled)
    settled.resolve(resolution)
    if (wasShown) this.#showFirst()
  }

  #showFirst(): void {
    this.#show(this.#open[0]?.card ?? null)
  }
}
