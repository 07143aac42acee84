/*
 * Takes on new people through a flow that is opened, read and updated by id. The state holds the
 * traits typed so far and what a visit to a provider needs, and the form is filled from those
 * traits. An update checks the input, writes the person to both Logins and People under one id,
 * and begins the verification of the address. Its answer holds the identity and that next step,
 * but no session.
 */
import type { RegistrationFlow } from "@ory/client-fetch"
import { randomUUID } from "node:crypto"
import type { People } from "../people/People.ts"
import { describeIdentity } from "./describeSession.ts"
import { Flows, type FlowFrame } from "./Flows.ts"
import { hashPassword, type Login, type Logins } from "./Logins.ts"
import { readVisit, withInitCode, type ProviderPage, type Visit } from "./ProviderPage.ts"
import { Refusal } from "./Refusal.ts"
import { complain, form, input, providerButtons, say } from "./uiNodes.ts"
import type { VerificationFlows } from "./VerificationFlows.ts"

/**
 * Used by the settings too. A missing field counts as empty in registration, but as unchanged
 * there.
 */
export interface Traits {
  readonly email?: string
  readonly name?: { readonly first?: string; readonly last?: string }
}

interface RegistrationBody {
  readonly method?: string
  readonly password?: string
  readonly traits?: Traits
}

interface RegistrationState extends Visit {
  readonly traits: Traits
}

const shortestPassword = 8

/** Somebody new. */
export class RegistrationFlows {
  /**
   * After expiry the typed traits and the way back live on in the next state, while the init code
   * is dropped.
   */
  readonly flows = new Flows<RegistrationState>((expired) => ({ ...expired, initCode: null }))
  readonly #logins: Logins
  readonly #people: People
  readonly #verifications: VerificationFlows
  readonly #providers: ProviderPage

  constructor(
    logins: Logins,
    people: People,
    verifications: VerificationFlows,
    providers: ProviderPage
  ) {
    this.#logins = logins
    this.#people = people
    this.#verifications = verifications
    this.#providers = providers
  }

  open(query: URLSearchParams): RegistrationFlow {
    const { frame, state } = this.flows.open({ traits: {}, ...readVisit(query) })
    return withInitCode(describe(frame, state.traits), state)
  }

  read(id: string | null): RegistrationFlow {
    const { frame, state } = this.flows.find(id)
    return describe(frame, state.traits)
  }

  async update(
    id: string | null,
    { method, traits = {}, password = "" }: RegistrationBody
  ): Promise<object> {
    const flow = this.flows.find(id)
    // The provider's way leaves before any trait is stored or checked, since the form's fields
    // play no part in it.
    if (method === "oidc") throw await this.#providers.begin(flow.state)
    // Stored before the check, so that a refused form and a later read show what was typed. The
    // password is not among the traits and has to be typed again.
    flow.state = { ...flow.state, traits }
    const email = traits.email?.trim() ?? ""
    const fault = this.#findFault(email, password)
    if (fault) {
      const answer = describe(flow.frame, traits)
      const [field, message] = fault
      throw new Refusal(400, { ...answer, ui: complain(answer.ui, field, message) })
    }
    const { first = "", last = "" } = traits.name ?? {}
    const login: Login = {
      personId: randomUUID(),
      email,
      firstName: first,
      lastName: last,
      password: hashPassword(password),
      isVerified: false,
      hasSecondFactor: false
    }
    // Saved only after every check has passed. Since isVerified is false, a right password leads
    // this person to verification and not to a session until the code was given.
    this.#logins.save(login)
    // People gets the same id, which ties the two records together. Without any name the joined
    // text trims to nothing, and the address serves as the name.
    this.#people.add({ id: login.personId, name: `${first} ${last}`.trim() || email, email })
    this.flows.close(flow.frame.id)
    return {
      identity: describeIdentity(login),
      continue_with: [this.#verifications.begin(email)]
    }
  }

  /**
   * Gives the first fault as a pair of field name and message, or null if there is none. Only one
   * is told at a time: the form of the address, then whether it is taken, then the password's
   * length.
   */
  #findFault(email: string, password: string) {
    if (!/^\S+@\S+$/.test(email)) {
      return ["traits.email", say(4000001, "This is no email address.", "error")] as const
    }
    if (this.#logins.find(email)) {
      const text = "An account with the same identifier (email) exists already."
      return ["traits.email", say(4000007, text, "error")] as const
    }
    // Eight characters are enough: “low tide” passes, and “lowtide” is refused with the count 7.
    if (password.length < shortestPassword) {
      const text = `The password must be at least ${shortestPassword} characters long, but got ${password.length}.`
      return ["password", say(4000032, text, "error")] as const
    }
    return null
  }
}

/**
 * The address is shown as typed, with any outer spaces; only update trims it. The password field
 * gets no value, so an earlier entry is not sent back.
 */
const describe = (frame: FlowFrame, { email = "", name = {} }: Traits): RegistrationFlow => ({
  ...frame,
  state: "choose_method",
  ui: form("/self-service/registration", [
    input("traits.email", { type: "email", value: email }),
    input("traits.name.first", { value: name.first ?? "" }),
    input("traits.name.last", { value: name.last ?? "" }),
    input("password", { type: "password", group: "password" }),
    ...providerButtons
  ])
})
