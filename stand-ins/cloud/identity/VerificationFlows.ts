/*
 * Marks an address as verified once the code made for it is given back. Sign-in and registration
 * call begin, which opens a flow and gives the item that leads a client to it; open starts a flow
 * without an address, which an update can then supply. The form's message tells the code. After
 * the right code the flow stays readable as passed.
 */
import type { UiText, VerificationFlow } from "@ory/client-fetch"
import { randomInt } from "node:crypto"
import { Flows, type FlowFrame } from "./Flows.ts"
import type { Logins } from "./Logins.ts"
import { Refusal } from "./Refusal.ts"
import { complain, form, input, say } from "./uiNodes.ts"

interface VerificationState {
  readonly email: string
  readonly code: string
  readonly isPassed: boolean
}

interface VerificationBody {
  readonly method?: string
  readonly email?: string
  readonly code?: string
}

const wrongCode = say(
  4070006,
  "The verification code is invalid or has already been used. Please try again.",
  "error"
)

/** Proving that an address is one's own, by a code that was sent there. */
export class VerificationFlows {
  /**
   * Only the address outlives expiry. The code is new and the proof starts over.
   */
  readonly flows = new Flows<VerificationState>(({ email }) => newVerification(email))
  readonly #logins: Logins

  constructor(logins: Logins) {
    this.#logins = logins
  }

  /** As an answer's item about what comes next. */
  begin(email: string): object {
    const { frame } = this.flows.open(newVerification(email))
    return {
      action: "show_verification_ui",
      flow: { id: frame.id, verifiable_address: email, url: "" }
    }
  }

  open(): VerificationFlow {
    const { frame, state } = this.flows.open(newVerification(""))
    return describe(frame, state)
  }

  read(id: string | null): VerificationFlow {
    const { frame, state } = this.flows.find(id)
    return describe(frame, state)
  }

  update(id: string | null, { email, code }: VerificationBody): VerificationFlow {
    const flow = this.flows.find(id)
    // An address without a code asks for another code.
    if (email && !code) {
      // The new state replaces the old code, which no longer counts, and takes back an earlier
      // pass. The flow keeps its id.
      flow.state = newVerification(email)
      return describe(flow.frame, flow.state)
    }
    const answer = describe(flow.frame, flow.state)
    if (code !== flow.state.code) {
      throw new Refusal(400, { ...answer, ui: complain(answer.ui, "code", wrongCode) })
    }
    // The address comes from the state, because the code was made for that one; an address sent
    // along with the code is ignored. If no login has it, nothing is saved.
    const login = this.#logins.find(flow.state.email)
    if (login) this.#logins.save({ ...login, isVerified: true })
    flow.state = { ...flow.state, isPassed: true }
    return describe(flow.frame, flow.state)
  }
}

const newVerification = (email: string): VerificationState => ({
  email,
  code: String(randomInt(100_000, 1_000_000)),
  isPassed: false
})

/**
 * A pass comes first: no fields and a message of success. Otherwise an address means “sent_email”
 * and a message with the code, and an empty one means “choose_method” without a message.
 */
function describe(
  frame: FlowFrame,
  { email, code, isPassed }: VerificationState
): VerificationFlow {
  const messages: readonly UiText[] = isPassed
    ? [say(1080002, "You successfully verified your email address.", "success")]
    : email
      ? [say(1080100, `Your code is ${code}.`)]
      : []
  const nodes = isPassed ? [] : [input("code", { group: "code" }), input("email", { value: email })]
  return {
    ...frame,
    state: isPassed ? "passed_challenge" : email ? "sent_email" : "choose_method",
    active: "code",
    ui: form("/self-service/verification", nodes, messages)
  }
}
