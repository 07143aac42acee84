import type { ExternalMonitoringGate } from "./createExternalMonitoringGate.ts"

export interface UsageEvent {
  readonly name: string
  readonly properties: Readonly<Record<string, unknown>>
}

/** More than these wait for no answer. */
const maxWaiting = 100

/** Usage events on their way to the service. Until the organization has said yes, they wait; nobody keeps them. */
export class UsageEvents {
  readonly #gate: Pick<ExternalMonitoringGate, "canSend" | "canStore">
  readonly #send: (event: UsageEvent) => void
  #waiting: UsageEvent[] = []

  constructor(
    gate: Pick<ExternalMonitoringGate, "canSend" | "canStore">,
    send: (event: UsageEvent) => void
  ) {
    this.#gate = gate
    this.#send = send
  }

  add(event: UsageEvent): void {
    if (this.#gate.canSend()) this.#send(event)
    else if (this.#gate.canStore() && this.#waiting.length < maxWaiting) this.#waiting.push(event)
  }

  /** The answer is another one now. */
  settle(): void {
    if (this.#gate.canSend()) this.#waiting.splice(0).forEach(this.#send)
    else if (!this.#gate.canStore()) this.forget()
  }

  /** What waits belongs to the account before. */
  forget(): void {
    this.#waiting = []
  }
}
