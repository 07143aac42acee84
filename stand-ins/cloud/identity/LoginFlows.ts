/*
 * Runs sign-in as a flow that a client opens, reads and updates by id. The state of a flow holds
 * the address given so far, the token of a session to be strengthened and two codes made for that
 * flow. An update returns a session, or a step that verifies the address, or throws a Refusal; the
 * form that follows a named address is thrown as well. Passwords and sessions come from Logins,
 * the way to a provider from ProviderPage, and the verification step from VerificationFlows.
 */
import type { LoginFlow, UiContainer, UiText } from "@ory/client-fetch"
import { randomBytes, randomInt } from "node:crypto"
import { firstPeople } from "../people/People.ts"
import { describeSession } from "./describeSession.ts"
import { Flows, type FlowFrame } from "./Flows.ts"
import { firstPasswords, isPassword, type Login, type Logins } from "./Logins.ts"
import { readVisit, withInitCode, type ProviderPage, type Visit } from "./ProviderPage.ts"
import { Refusal } from "./Refusal.ts"
import { complain, form, input, providerButtons, say } from "./uiNodes.ts"
import type { VerificationFlows } from "./VerificationFlows.ts"

interface LoginState extends Visit {
  /** Empty until the user has said it. */
  readonly identifier: string
  /** The session that the second factor makes strong. */
  readonly token: string | null
  readonly code: string
  readonly backupCode: string
}

/**
 * The fields of all methods in one shape. Which of them are read depends on the method, so all are
 * optional.
 */
export interface LoginBody {
  readonly method?: string
  readonly identifier?: string
  readonly password?: string
  readonly provider?: string
  readonly totp_code?: string
  readonly lookup_secret?: string
}

/** People of this company come through their company's sign-in only. */
const companyDomain = "@halden-stadtwerke.example"

const wrongPassword = say(
  4000006,
  "The provided credentials are invalid, check for spelling mistakes in your password or email address.",
  "error"
)
const wrongCode = say(4000008, "The provided authentication code is invalid, try again.", "error")
const wrongBackupCode = say(4000016, "The backup recovery code is not valid.", "error")

/** Signing in, from the address to the second factor. */
export class LoginFlows {
  /**
   * The state that follows an expired one keeps the token and the way back. newLogin takes nothing
   * else over, so the address is empty again and both codes are new; the init code is dropped
   * here.
   */
  readonly flows = new Flows<LoginState>((expired) => newLogin({ ...expired, initCode: null }))
  readonly #logins: Logins
  readonly #verifications: VerificationFlows
  readonly #providers: ProviderPage

  constructor(logins: Logins, verifications: VerificationFlows, providers: ProviderPage) {
    this.#logins = logins
    this.#verifications = verifications
    this.#providers = providers
  }

  open(query: URLSearchParams, token: string | null): LoginFlow {
    // Asking for the second factor needs a live session to strengthen. Without one this ends in a
    // 401 before a flow is made.
    if (query.get("aal") === "aal2" && !this.#logins.sessionOf(token ?? "")) {
      throw Refusal.error(401, "session_inactive")
    }
    // A token enters the state only for aal2. Its presence is what later makes describe show the
    // code fields and lets update accept a code, so a token sent along with an ordinary sign-in
    // must not get in here.
    const { frame, state } = this.flows.open(
      newLogin({ token: query.get("aal") === "aal2" ? token : null, ...readVisit(query) })
    )
    return withInitCode(describe(frame, state), state)
  }

  read(id: string | null): LoginFlow {
    const { frame, state } = this.flows.find(id)
    return describe(frame, state)
  }

  async update(id: string | null, body: LoginBody): Promise<object> {
    const flow = this.flows.find(id)
    const { frame, state } = flow
    // Reads flow.state at the time of the call, not the state taken out above, so the form fits
    // the latest state. With a field the message goes through complain; without one it is put
    // ahead of the form's hint.
    const refuse = (message: UiText, field?: string): Refusal => {
      const answer = describe(frame, flow.state)
      const ui = field ? complain(answer.ui, field, message) : withMessage(answer.ui, message)
      return new Refusal(400, { ...answer, ui })
    }
    switch (body.method) {
      case "identifier_first": {
        const identifier = body.identifier?.trim() ?? ""
        if (!identifier.includes("@")) {
          throw refuse(say(4000001, "This is no email address.", "error"), "identifier")
        }
        flow.state = { ...state, identifier }
        throw new Refusal(400, describe(frame, flow.state))
      }
      case "password": {
        const login = this.#logins.find(body.identifier ?? "")
        // As many steps for an unknown address as for a wrong password: nobody learns which it was.
        if (!isPassword(login?.password ?? null, body.password ?? "") || !login) {
          throw refuse(wrongPassword)
        }
        this.flows.close(frame.id)
        return login.isVerified ? this.#enter(login) : this.#askToVerify(login)
      }
      case "oidc":
      case "saml":
        // begin resolves to a Refusal with status 422 and the address of the provider's page, so
        // its result is thrown, not returned. The flow stays open meanwhile.
        throw await this.#providers.begin(state)
      case "totp":
      case "lookup_secret": {
        if (!state.token) throw refuse(wrongCode)
        const isRight =
          body.method === "totp"
            ? body.totp_code === state.code
            : body.lookup_secret === state.backupCode
        if (!isRight) throw refuse(body.method === "totp" ? wrongCode : wrongBackupCode)
        this.flows.close(frame.id)
        // The stronger session is written under the same token, so the client goes on with the one
        // it already holds.
        const session = this.#logins.strengthen(state.token)
        const login = this.#logins.ofPerson(session.personId)!
        return { session: describeSession(session, login), session_token: state.token }
      }
      default:
        throw refuse(say(4000001, "Choose how to sign in.", "error"))
    }
  }

  #enter(login: Login): object {
    const { token, session } = this.#logins.open(login.personId)
    return { session: describeSession(session, login), session_token: token }
  }

  /** Without a session: the address comes first. */
  #askToVerify(login: Login): object {
    // The password was right, but the address is not verified yet. The client gets an inactive
    // session and no token, and continue_with names a new verification flow. Passing that flow
    // gives no session either, so the person signs in again afterwards.
    return {
      session: { id: "", active: false },
      continue_with: [this.#verifications.begin(login.email)]
    }
  }
}

/**
 * The upper bound of randomInt is exclusive, so the code runs from 100000 to 999999 and has six
 * digits without padding. The backup code is four random bytes written as eight hex digits.
 */
const newLogin = ({ token, returnTo, initCode }: Partial<LoginState>): LoginState => ({
  identifier: "",
  token: token ?? null,
  returnTo: returnTo ?? "",
  initCode: initCode ?? null,
  code: String(randomInt(100_000, 1_000_000)),
  backupCode: randomBytes(4).toString("hex")
})

const withMessage = (ui: UiContainer, message: UiText): UiContainer => ({
  ...ui,
  messages: [message, ...(ui.messages ?? [])]
})

/**
 * The form follows from the state alone. A token wins over an address, and the company's domain
 * wins over other addresses, which is why the order of the conditions matters.
 */
function describe(frame: FlowFrame, state: LoginState): LoginFlow {
  const { identifier, token, code, backupCode } = state
  const isCompany = identifier.endsWith(companyDomain)
  const nodes = token
    ? [input("totp_code", { group: "totp" }), input("lookup_secret", { group: "lookup_secret" })]
    : isCompany
      ? [input("identifier", { type: "hidden", value: identifier }), companySignIn]
      : identifier
        ? [
            input("identifier", { type: "hidden", value: identifier }),
            input("password", { type: "password", group: "password" })
          ]
        : [input("identifier", { value: "" }), ...providerButtons]
  // The hint tells what to type into the form. The tests take the text in curly quotation marks,
  // or the word after “code is”, out of the first message, so this wording is more than
  // decoration.
  const hint = token
    ? `Your code is ${code}. As a backup code, ${backupCode} will do.`
    : `Try it as ${firstPeople[0].email} with the password “${firstPasswords[0]}”.`
  return {
    ...frame,
    state: "choose_method",
    requested_aal: token ? "aal2" : "aal1",
    ...(isCompany && { organization_id: "halden-stadtwerke" }),
    ui: form("/self-service/login", nodes, [say(1010100, hint)])
  }
}

/**
 * A constant declared below describe works because describe reads it only when a flow is shown,
 * after the module has loaded.
 */
const companySignIn = input("provider", {
  type: "submit",
  group: "saml",
  value: "halden",
  label: {
    ...say(1010002, "Sign in with Halden Stadtwerke"),
    context: { provider: "Halden Stadtwerke" }
  }
})
