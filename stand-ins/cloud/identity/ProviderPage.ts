import { randomBytes } from "node:crypto"
import type { ServerResponse } from "node:http"
import { backToApp, browserPage, showPage, toAppScheme } from "../browser-pages/browserPage.ts"
import { PlainDoor } from "../browser-pages/PlainDoor.ts"
import { firstPeople } from "../people/People.ts"
import type { Logins } from "./Logins.ts"
import { Refusal } from "./Refusal.ts"

/** What a flow has to know for the way to a provider and back. */
export interface Visit {
  /** Where the client wants the browser to come back. */
  readonly returnTo: string
  /** Half of what is exchanged for the session; the client alone knows it. */
  readonly initCode: string | null
}

export const readVisit = (query: URLSearchParams): Visit => ({
  returnTo: query.get("return_to") ?? "",
  initCode: query.has("return_session_token_exchange_code")
    ? randomBytes(24).toString("base64url")
    : null
})

/** The code is told with a new flow, and never again. */
export const withInitCode = <Flow extends object>(flow: Flow, { initCode }: Visit): Flow => ({
  ...flow,
  ...(initCode && { session_token_exchange_code: initCode })
})

/** The page of another company that vouches for people. */
export class ProviderPage {
  readonly #logins: Logins
  /** By the secret part of the page's address. */
  readonly #visits = new Map<string, Visit>()
  /** By both halves, who has signed in. */
  readonly #signedIn = new Map<string, string>()
  readonly #door = new PlainDoor((path, response) => this.#answer(path, response))

  constructor(logins: Logins) {
    this.#logins = logins
  }

  /** Gives the refusal that leads a client there. */
  async begin({ returnTo, initCode }: Visit): Promise<Refusal> {
    const address = await this.#door.open()
    const key = randomBytes(24).toString("base64url")
    this.#visits.set(key, { returnTo, initCode })
    return Refusal.error(422, "browser_location_change_required", {
      redirect_browser_to: `${address}/${key}`
    })
  }

  /** Who signed in, once. */
  exchange(initCode: string | null, returnCode: string | null): string | null {
    const halves = `${initCode} ${returnCode}`
    const personId = this.#signedIn.get(halves) ?? null
    this.#signedIn.delete(halves)
    return personId
  }

  #answer(path: string, response: ServerResponse): void {
    const [, key = "", choice] = path.split("/")
    const visit = this.#visits.get(key)
    if (!visit) response.writeHead(404).end()
    else if (choice === undefined) showPage(response, choosePerson(key))
    else {
      this.#visits.delete(key)
      const person = firstPeople[Number(choice)]
      const login = person && this.#logins.ofPerson(person.id)
      showPage(response, backToApp(this.#wayBack(visit, login?.personId ?? null)))
    }
  }

  #wayBack({ returnTo, initCode }: Visit, personId: string | null): string {
    const query = URL.parse(returnTo)?.searchParams
    const scheme = toAppScheme(query?.get("scheme"))
    const answer = new URLSearchParams({ state: query?.get("state") ?? "" })
    if (personId) {
      const code = randomBytes(24).toString("base64url")
      this.#signedIn.set(`${initCode} ${code}`, personId)
      answer.set("code", code)
    } else answer.set("error", "access_denied")
    return `${scheme}://auth?${answer.toString()}`
  }
}

const choosePerson = (key: string): string =>
  browserPage(
    `<h1>Who are you?</h1>
${firstPeople.map(({ name }, index) => `<a href="/${key}/${index}">Continue as ${name}</a>`).join("\n")}
<a href="/${key}/nobody">Cancel</a>`
  )
