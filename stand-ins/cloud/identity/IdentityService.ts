/*
 * Routes identity requests by method and path to the flows for login, registration, verification
 * and settings, and answers session questions itself. An answer function returns an object for 200
 * or nothing for 204, or throws a Refusal, which the one request handler turns into a response.
 * The flows work on one shared Logins, as does the lookup that tells callers whom a request comes
 * from. An issuer, once opened, is a second source of people for that lookup.
 */
import type { IncomingMessage, ServerResponse } from "node:http"
import { json } from "node:stream/consumers"
import type { CloudData } from "../base/CloudData.ts"
import type { People } from "../people/People.ts"
import { describeSession } from "./describeSession.ts"
import type { Issuer, IssuerOptions } from "./Issuer.ts"
import { LoginFlows } from "./LoginFlows.ts"
import { Logins, type Login, type LoginSession } from "./Logins.ts"
import { ProviderPage } from "./ProviderPage.ts"
import { Refusal } from "./Refusal.ts"
import { RegistrationFlows } from "./RegistrationFlows.ts"
import { SettingsFlows } from "./SettingsFlows.ts"
import { VerificationFlows } from "./VerificationFlows.ts"

interface Question {
  readonly query: URLSearchParams
  /** The flow that the question names. */
  readonly flow: string | null
  readonly body: object
  readonly token: string | null
}

type Answer = (question: Question) => object | undefined | Promise<object | undefined>

export const identityPath = "/api/identity"

/** Who people are: the part of the cloud that signs them in, by the paths and records of its clients. */
export class IdentityService {
  /** Null unless a test has asked for one. */
  issuer: Issuer | null = null
  readonly #logins: Logins
  readonly #answers: Readonly<Record<string, Answer>>
  readonly #kinds: readonly { readonly flows: { expire(): void } }[]

  constructor(data: CloudData, people: People) {
    const logins = new Logins(data)
    const providers = new ProviderPage(logins)
    // Verification and the provider page are made first, because login and registration take them.
    const verification = new VerificationFlows(logins)
    const login = new LoginFlows(logins, verification, providers)
    const registration = new RegistrationFlows(logins, people, verification, providers)
    const settings = new SettingsFlows(logins, people)
    this.#logins = logins
    this.#kinds = [login, registration, verification, settings]
    // The person is looked up before the flow opens, so a stranger gets 401 and no flow is made.
    const openSettings: Answer = ({ query, token }) =>
      settings.open(this.#require(token).personId, query)

    this.#answers = {
      "GET /self-service/login/api": ({ query, token }) => login.open(query, token),
      "GET /self-service/login/flows": ({ query }) => login.read(query.get("id")),
      "POST /self-service/login": ({ flow, body }) => login.update(flow, body),
      "GET /self-service/registration/api": ({ query }) => registration.open(query),
      "GET /self-service/registration/flows": ({ query }) => registration.read(query.get("id")),
      "POST /self-service/registration": ({ flow, body }) => registration.update(flow, body),
      "GET /self-service/verification/api": () => verification.open(),
      "GET /self-service/verification/flows": ({ query }) => verification.read(query.get("id")),
      "POST /self-service/verification": ({ flow, body }) => verification.update(flow, body),
      "GET /self-service/settings/api": openSettings,
      "GET /self-service/settings/browser": openSettings,
      "GET /self-service/settings/flows": ({ query, token }) =>
        settings.read(this.#require(token).personId, query.get("id")),
      "POST /self-service/settings": ({ flow, body, token }) =>
        settings.update(this.#require(token).personId, flow, body),

      "GET /sessions/token-exchange": ({ query }) => {
        // Without a person for the two codes this ends in 404 before a session is opened.
        const personId = providers.exchange(query.get("init_code"), query.get("return_to_code"))
        if (!personId) throw Refusal.error(404, "not_found")
        const { token, session } = logins.open(personId)
        return { session: describeSession(session, this.#loginOf(session)), session_token: token }
      },
      "GET /sessions/whoami": ({ token }) => {
        const session = this.#require(token)
        const login = this.#loginOf(session)
        // A session that is not strong is real but not enough for somebody with a second factor:
        // it gives 403 here, where an unknown token gives 401.
        if (login.hasSecondFactor && !session.isStrong) {
          throw Refusal.error(403, "session_aal2_required", { redirect_browser_to: "" })
        }
        return describeSession(session, login)
      },
      "DELETE /self-service/logout/api": ({ body }) => {
        const { session_token: token } = body as { readonly session_token?: string }
        logins.close(token ?? "")
        return undefined
      }
    }
  }

  /**
   * Being an arrow property, it keeps its instance even when handed on as a bare function.
   */
  answer = async (request: IncomingMessage, response: ServerResponse): Promise<void> => {
    const { method, url = "", headers } = request
    // The base is there because URL takes no bare path; just the path and the query are used.
    const { pathname, searchParams: query } = new URL(url, "https://identity.invalid")
    // The query is left out of the key, so POST /api/identity/self-service/login?flow=7 becomes
    // "POST /self-service/login", with 7 as the flow.
    const answer = this.#answers[`${method} ${pathname.slice(identityPath.length)}`]
    try {
      if (!answer) throw Refusal.error(404, "not_found")
      // An unknown path is refused before the body is read. A body that is no JSON throws, and
      // ends as the 500 below.
      const body = method === "GET" ? {} : ((await json(request)) as object)
      const found = await answer({ query, flow: query.get("flow"), body, token: tokenOf(headers) })
      send(response, found ? 200 : 204, found)
    } catch (error) {
      if (error instanceof Refusal) send(response, error.status, error.body)
      else {
        console.error(`The identity service failed: ${method} ${pathname}`, error)
        send(response, 500, { error: { id: "internal", code: 500, message: "It failed" } })
      }
    }
  }

  /** From now on people sign in through an issuer of the service's own. */
  async openIssuer(options: IssuerOptions): Promise<void> {
    // Imported on demand, so that this module does not load the provider library until an issuer
    // is wanted; the import at the top is of types and vanishes.
    const { Issuer } = await import("./Issuer.ts")
    this.issuer = new Issuer(this.#logins, options)
  }

  /** Whom a request with this head comes from; null for strangers. */
  personOf(headers: IncomingMessage["headers"]): string | null {
    const token = tokenOf(headers) ?? ""
    const session = this.#logins.sessionOf(token)
    // Session tokens come first; what is none may still be an id token of the issuer.
    if (!session) return this.issuer?.personOf(token) ?? null
    const login = this.#logins.ofPerson(session.personId)
    if (!login) return null
    // The same rule as for whoami, but without an error: a missing second factor makes the person
    // a stranger.
    return session.isStrong || !login.hasSecondFactor ? session.personId : null
  }

  /** Nobody signs in as this person any more. */
  forget(personId: string): void {
    this.#logins.remove(personId)
  }

  /** As after a long time: everybody has to begin anew. */
  expire(what: "flows" | "sessions"): void {
    if (what === "sessions") this.#logins.closeAll()
    else for (const { flows } of this.#kinds) flows.expire()
  }

  #require(token: string | null): LoginSession {
    const session = this.#logins.sessionOf(token ?? "")
    if (!session) throw Refusal.error(401, "session_inactive")
    return session
  }

  #loginOf({ personId }: LoginSession): Login {
    const login = this.#logins.ofPerson(personId)
    // A session whose person has no login counts as inactive, just as an unknown token does.
    if (!login) throw Refusal.error(401, "session_inactive")
    return login
  }
}

/** Pages get the token as a bearer on the way, the main process sends it as the clients do. */
const tokenOf = ({ authorization, ...headers }: IncomingMessage["headers"]): string | null => {
  // The client's own header wins; an empty one falls through to the bearer, and an empty bearer to
  // null.
  const own = headers["x-session-token"]
  return (typeof own === "string" && own) || authorization?.replace(/^Bearer /i, "") || null
}

function send(response: ServerResponse, status: number, body: object | undefined): void {
  response.writeHead(status, { "content-type": "application/json" })
  response.end(body && JSON.stringify(body))
}
