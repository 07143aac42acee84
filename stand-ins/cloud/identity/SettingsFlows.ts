/*
 * Lets people change their own account through a flow that is bound to one person. Every call
 * brings the person's id, and a flow begun for somebody else is refused. An update makes one kind
 * of change, chosen by the method, lays it over the stored login and saves the whole; names and
 * address go to People as well. The flow is not closed afterwards, so further changes can follow
 * with the same code.
 */
import type { SettingsFlow, UiText } from "@ory/client-fetch"
import { randomInt } from "node:crypto"
import type { People } from "../people/People.ts"
import { describeIdentity } from "./describeSession.ts"
import { Flows, type FlowFrame } from "./Flows.ts"
import { hashPassword, type Login, type Logins } from "./Logins.ts"
import { Refusal } from "./Refusal.ts"
import type { Traits } from "./RegistrationFlows.ts"
import { complain, form, input, say } from "./uiNodes.ts"

interface SettingsState {
  readonly personId: string
  readonly returnTo: string
  /** Of the second factor that may be switched on. */
  readonly code: string
}

interface SettingsBody {
  readonly method?: string
  readonly traits?: Traits
  readonly password?: string
  readonly totp_code?: string
  readonly totp_unlink?: boolean
}

/** What people change of their own account: names, address, password, second factor. */
export class SettingsFlows {
  /**
   * The next state after expiry is the old one unchanged, so the person, the way back and even the
   * code stay the same.
   */
  readonly flows = new Flows<SettingsState>((expired) => expired)
  readonly #logins: Logins
  readonly #people: People

  constructor(logins: Logins, people: People) {
    this.#logins = logins
    this.#people = people
  }

  open(personId: string, query: URLSearchParams): SettingsFlow {
    const { frame } = this.flows.open({
      personId,
      returnTo: query.get("return_to") ?? "",
      code: String(randomInt(100_000, 1_000_000))
    })
    // Answering through read gives a new flow the same form as one that is fetched later.
    return this.read(personId, frame.id)
  }

  read(personId: string, id: string | null): SettingsFlow {
    const { frame, state } = this.#find(personId, id)
    return describe(frame, state, this.#logins.ofPerson(personId)!)
  }

  update(personId: string, id: string | null, body: SettingsBody): SettingsFlow {
    const { frame, state } = this.#find(personId, id)
    const login = this.#logins.ofPerson(personId)!
    // The form is drawn from the login as it is stored, so a refusal shows the old values and not
    // the refused ones.
    const refuse = (field: string, number: number, text: string): Refusal => {
      const answer = describe(frame, state, login)
      return new Refusal(400, {
        ...answer,
        ui: complain(answer.ui, field, say(number, text, "error"))
      })
    }
    // Gives only the fields that change. Each refusal is thrown before anything is written, so a
    // refused update leaves both Logins and People as they were.
    const change = (): Partial<Login> => {
      const { method, traits = {}, password = "", totp_code: code, totp_unlink: isOff } = body
      if (method === "password") {
        if (password.length < 8) throw refuse("password", 4000032, "The password is too short.")
        return { password: hashPassword(password) }
      }
      // totp_unlink is looked at first, so a body with both fields switches the factor off.
      // Switching it on takes the code of this very flow, which the form's message tells while the
      // factor is off.
      if (method === "totp") {
        if (isOff) return { hasSecondFactor: false }
        if (code !== state.code) throw refuse("totp_code", 4000008, "The code is invalid.")
        return { hasSecondFactor: true }
      }
      // Any other method, or none, ends up here as a change of names and address. A missing or
      // blank address keeps the present one.
      const email = traits.email?.trim() || login.email
      const owner = this.#logins.find(email)
      // Finding oneself is no clash: people may send their address unchanged, or with other
      // capitals.
      if (owner && owner.personId !== personId) {
        throw refuse("traits.email", 4000007, "An account with the same email exists already.")
      }
      // The defaults stand in for missing names only. If “Ada New” sends just the first name
      // “Eve”, the result is “Eve New”; an empty text, however, clears that name.
      const { first = login.firstName, last = login.lastName } = traits.name ?? {}
      this.#people.change(personId, { name: `${first} ${last}`.trim(), email })
      return { email, firstName: first, lastName: last }
    }
    // The change comes last in the spread, so it wins over the stored values and all other fields
    // survive the save.
    const changed = { ...login, ...change() }
    this.#logins.save(changed)
    const saved = say(1050001, "Your changes have been saved!", "success")
    // Described from the changed login, so that switching on the second factor at once turns the
    // code field into the button that unlinks it. The state has to follow the spread to replace
    // “show_form”.
    return { ...describe(frame, state, changed, [saved]), state: "success" }
  }

  #find(personId: string, id: string | null) {
    const flow = this.flows.find(id)
    if (flow.state.personId !== personId) throw Refusal.error(403, "security_identity_mismatch")
    return flow
  }
}

/**
 * With the second factor on, the form offers to unlink it and tells no code. With it off, the form
 * asks for the code and tells it after any other message.
 */
const describe = (
  frame: FlowFrame,
  { returnTo, code }: SettingsState,
  login: Login,
  messages: readonly UiText[] = []
): SettingsFlow => ({
  ...frame,
  state: "show_form",
  return_to: returnTo,
  identity: describeIdentity(login),
  ui: form(
    "/self-service/settings",
    [
      input("traits.email", { type: "email", group: "profile", value: login.email }),
      input("traits.name.first", { group: "profile", value: login.firstName }),
      input("traits.name.last", { group: "profile", value: login.lastName }),
      input("password", { type: "password", group: "password" }),
      login.hasSecondFactor
        ? input("totp_unlink", { type: "submit", group: "totp", value: "true" })
        : input("totp_code", { group: "totp" })
    ],
    login.hasSecondFactor ? messages : [...messages, say(1050100, `Your code is ${code}.`)]
  )
})
