import { Data, Effect } from "effect"
import type { Configuration, TokenEndpointResponse } from "openid-client"
import type { ServerOidcSettings } from "../../server/signInScope.ts"
import type { Fetch } from "../../service-client/withHeadersDeadline.ts"
import { toOidcFetch } from "./toOidcFetch.ts"

/** `cause` is what the client for issuers threw. */
export class IssuerFailure extends Data.TaggedError("IssuerFailure")<{
  readonly cause: unknown
}> {}

/** What an issuer answers with. An id token is checked before it comes here. */
export interface IssuedTokens {
  readonly idToken: string | null
  readonly refreshToken: string | null
}

/** One sign-in on its way through the browser. */
export interface Authorization {
  readonly url: string
  readonly state: string
  /** Takes the address that the browser came back with. */
  readonly finish: (arrived: URL) => Effect.Effect<IssuedTokens, IssuerFailure>
}

const SCOPE = "openid profile email offline_access"

/** Speaks to issuers. The library for it loads with the first question: most people never need it. */
export class IssuerClient {
  readonly #fetch: Fetch
  #known: { readonly key: string; readonly config: Promise<Configuration> } | null = null

  constructor(fetch: Fetch) {
    this.#fetch = fetch
  }

  newState = (): Effect.Effect<string> =>
    Effect.promise(async () => (await import("openid-client")).randomState())

  authorize(
    settings: ServerOidcSettings,
    state: string,
    redirectURL: string
  ): Effect.Effect<Authorization, IssuerFailure> {
    return attempt(async () => {
      const client = await import("openid-client")
      const config = await this.#discover(settings)
      const [verifier, nonce] = [client.randomPKCECodeVerifier(), client.randomNonce()]
      const url = client.buildAuthorizationUrl(config, {
        redirect_uri: redirectURL,
        scope: SCOPE,
        audience: settings.audience,
        state,
        nonce,
        // Without it an issuer may give no refresh token.
        prompt: "consent",
        code_challenge: await client.calculatePKCECodeChallenge(verifier),
        code_challenge_method: "S256"
      })
      const checks = {
        pkceCodeVerifier: verifier,
        expectedState: state,
        expectedNonce: nonce,
        idTokenExpected: true
      }
      return {
        url: url.href,
        state,
        finish: (arrived) =>
          attempt(async () =>
            toIssued(await client.authorizationCodeGrant(config, arrived, checks))
          )
      }
    })
  }

  refresh(
    settings: ServerOidcSettings,
    refreshToken: string
  ): Effect.Effect<IssuedTokens, IssuerFailure> {
    return attempt(async () => {
      const { refreshTokenGrant } = await import("openid-client")
      return toIssued(await refreshTokenGrant(await this.#discover(settings), refreshToken))
    })
  }

  /** Asks for the issuer's own description, which a refresh needs first. */
  prepare = (settings: ServerOidcSettings): Effect.Effect<void, IssuerFailure> =>
    Effect.asVoid(attempt(() => this.#discover(settings)))

  revoke(settings: ServerOidcSettings, refreshToken: string): Effect.Effect<void, IssuerFailure> {
    return attempt(async () => {
      const { tokenRevocation } = await import("openid-client")
      const config = await this.#discover(settings)
      if (!config.serverMetadata().revocation_endpoint) return
      await tokenRevocation(config, refreshToken, { token_type_hint: "refresh_token" })
    })
  }

  async #discover({ issuer, clientId }: ServerOidcSettings): Promise<Configuration> {
    const key = `${clientId} ${issuer}`
    if (this.#known?.key !== key) {
      const { customFetch, discovery, None } = await import("openid-client")
      const options = { [customFetch]: toOidcFetch(this.#fetch) }
      const config = discovery(new URL(issuer), clientId, undefined, None(), options)
      this.#known = { key, config }
      // One that failed is asked again.
      config.catch(() => {
        if (this.#known?.config === config) this.#known = null
      })
    }
    return this.#known.config
  }
}

const attempt = <Value>(ask: () => Promise<Value>) =>
  Effect.tryPromise({ try: ask, catch: (cause) => new IssuerFailure({ cause }) })

const toIssued = ({ id_token, refresh_token }: TokenEndpointResponse): IssuedTokens => ({
  idToken: id_token ?? null,
  refreshToken: refresh_token ?? null
})
