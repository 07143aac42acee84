import { randomUUID } from "node:crypto"
import { Refusal } from "./Refusal.ts"

const lifespanMs = 10 * 60 * 1000

/** What every answer about a flow begins with. */
export interface FlowFrame {
  readonly id: string
  readonly type: "api"
  readonly issued_at: Date
  readonly expires_at: Date
  readonly request_url: string
}

interface OpenFlow<State> {
  readonly frame: FlowFrame
  state: State
}

/** The flows of one kind that somebody is in the middle of. They end with this process. */
export class Flows<State> {
  readonly #flows = new Map<string, OpenFlow<State>>()
  readonly #renew: (expired: State) => State

  /** `renew` gives what the flow starts with that takes the place of an expired one. */
  constructor(renew: (expired: State) => State) {
    this.#renew = renew
  }

  open(state: State): OpenFlow<State> {
    const now = Date.now()
    for (const [id, { frame }] of this.#flows) {
      if (frame.expires_at.getTime() + lifespanMs < now) this.#flows.delete(id)
    }
    const frame: FlowFrame = {
      id: randomUUID(),
      type: "api",
      issued_at: new Date(now),
      expires_at: new Date(now + lifespanMs),
      request_url: ""
    }
    const flow = { frame, state }
    this.#flows.set(frame.id, flow)
    return flow
  }

  /** Refuses a flow that is unknown or too old; then it names a new one. */
  find(id: string | null): OpenFlow<State> {
    const flow = this.#flows.get(id ?? "")
    if (!flow) throw Refusal.error(404, "not_found")
    const { expires_at } = flow.frame
    if (expires_at.getTime() > Date.now()) return flow
    const { frame } = this.open(this.#renew(flow.state))
    throw Refusal.error(410, "self_service_flow_expired", {
      expired_at: expires_at,
      use_flow_id: frame.id
    })
  }

  close(id: string): void {
    this.#flows.delete(id)
  }

  /** Makes all flows of now too old. */
  expire(): void {
    for (const [id, { frame, state }] of this.#flows) {
      this.#flows.set(id, { frame: { ...frame, expires_at: new Date(0) }, state })
    }
  }
}
