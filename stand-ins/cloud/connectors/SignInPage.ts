import type { StoredOAuthClientInformation } from "@modelcontextprotocol/client"
import { TRPCError } from "@trpc/server"
import { randomBytes } from "node:crypto"
import type { ServerResponse } from "node:http"
import { backToApp, browserPage, showPage } from "../browser-pages/browserPage.ts"
import { PlainDoor } from "../browser-pages/PlainDoor.ts"
import { toConnectorCallback } from "../browser-pages/toConnectorCallback.ts"
import { OAuthClient, type OAuthSession } from "./OAuthClient.ts"
import { askForTerms, patientFetch, type SignInTerms } from "./openServer.ts"

export interface SignInRequest {
  readonly integrationId: string
  readonly server: string
  readonly client: StoredOAuthClientInformation | undefined
  /** The rights that were missing until now. */
  readonly scope: string | undefined
  /** Tells how the app is called, and where it goes on. */
  readonly appUrl: string
  readonly keep: (session: OAuthSession) => void
}

interface PendingSignIn extends SignInRequest {
  readonly oauth: OAuthClient
  readonly terms: SignInTerms
}

const patienceMs = 10 * 60_000

/** Where people's browsers come when they have agreed that the service uses a server for them. */
export class SignInPage {
  /** By the secret that goes to the server and comes back with the browser, once. */
  readonly #pending = new Map<string, PendingSignIn>()
  readonly #clientMetadataUrl: string | undefined
  readonly #door = new PlainDoor((path, response) => void this.#answer(path, response))

  /** Where servers can read who the service is, if they reach it. On this machine none does. */
  constructor(clientMetadataUrl?: string) {
    this.#clientMetadataUrl = clientMetadataUrl
  }

  /** Gives the address at which the person agrees. */
  async begin(request: SignInRequest): Promise<string> {
    const { auth } = await import("@modelcontextprotocol/client")
    const redirectUrl = `${await this.#door.open()}/signed-in`
    const state = randomBytes(24).toString("base64url")
    const session = { client: request.client, redirectUrl }
    // Nothing is kept before the person has agreed.
    const oauth = new OAuthClient(session, () => {}, state, this.#clientMetadataUrl)
    const { server, scope } = request
    const terms = { ...(await askForTerms(server)), ...(scope !== undefined && { scope }) }
    try {
      await auth(oauth, { serverUrl: server, ...terms, fetchFn: patientFetch })
    } catch (cause) {
      throw new TRPCError({ code: "BAD_GATEWAY", message: "The server lets nobody sign in", cause })
    }
    const { authorizationUrl } = oauth
    // Pages open the address in the person's browser.
    if (!authorizationUrl || !/^https?:$/.test(authorizationUrl.protocol)) {
      throw new TRPCError({ code: "BAD_GATEWAY", message: "The server has no page to sign in" })
    }
    this.#pending.set(state, { ...request, oauth, terms })
    setTimeout(() => this.#pending.delete(state), patienceMs).unref()
    return authorizationUrl.href
  }

  async #answer(path: string, response: ServerResponse): Promise<void> {
    const query = URL.parse(path, "http://127.0.0.1")?.searchParams
    const state = query?.get("state") ?? ""
    const signIn = this.#pending.get(state)
    if (!query || !signIn) {
      // Used already, or begun too long ago.
      const over = "<h1>This sign-in is over</h1><p>Begin it again in the app.</p>"
      showPage(response, browserPage(over), 404)
      return
    }
    this.#pending.delete(state)
    const hasSucceeded = await finish(signIn, query)
    showPage(response, backToApp(toConnectorCallback(signIn, hasSucceeded)))
  }
}

async function finish(
  { server, oauth, terms, keep }: PendingSignIn,
  query: URLSearchParams
): Promise<boolean> {
  const authorizationCode = query.get("code")
  const iss = query.get("iss")
  if (!authorizationCode) return false
  try {
    const { auth } = await import("@modelcontextprotocol/client")
    await auth(oauth, {
      serverUrl: server,
      ...terms,
      authorizationCode,
      ...(iss !== null && { iss }),
      fetchFn: patientFetch
    })
    keep(oauth.session)
    return true
  } catch {
    return false
  }
}
