import type {
  OAuthClientMetadata,
  OAuthClientProvider,
  OAuthDiscoveryState,
  StoredOAuthClientInformation,
  StoredOAuthTokens
} from "@modelcontextprotocol/client"

/** What a sign-in leaves behind: with it, the service comes back without the person. */
export interface OAuthSession {
  readonly client?: StoredOAuthClientInformation | undefined
  readonly tokens?: StoredOAuthTokens | undefined
  readonly discovery?: OAuthDiscoveryState | undefined
  readonly redirectUrl: string
}

/** The service as a server's sign-in sees it. */
export class OAuthClient implements OAuthClientProvider {
  /** Where the person has to agree, once that is known. */
  authorizationUrl: URL | null = null
  session: OAuthSession
  /** Its warnings are for the makers of clients. */
  readonly sdkLogger = {}
  readonly clientMetadataUrl?: string
  #verifier = ""
  readonly #state: string
  readonly #keep: (session: OAuthSession) => void

  /** Keeps what changes, since servers may take each token for a refresh only once. */
  constructor(
    session: OAuthSession,
    keep: (session: OAuthSession) => void,
    state = "",
    clientMetadataUrl?: string
  ) {
    this.session = session
    if (clientMetadataUrl !== undefined) this.clientMetadataUrl = clientMetadataUrl
    this.#keep = keep
    this.#state = state
  }

  get redirectUrl(): string {
    return this.session.redirectUrl
  }

  get clientMetadata(): OAuthClientMetadata {
    return {
      client_name: "Oska",
      redirect_uris: [this.redirectUrl],
      grant_types: ["authorization_code", "refresh_token"],
      response_types: ["code"]
    }
  }

  state = (): string => this.#state
  clientInformation = () => this.session.client
  saveClientInformation = (client: StoredOAuthClientInformation) => this.#change({ client })
  tokens = () => this.session.tokens
  saveTokens = (tokens: StoredOAuthTokens) => this.#change({ tokens })
  discoveryState = () => this.session.discovery
  saveDiscoveryState = (discovery: OAuthDiscoveryState) => this.#change({ discovery })
  codeVerifier = (): string => this.#verifier
  saveCodeVerifier(verifier: string): void {
    this.#verifier = verifier
  }
  redirectToAuthorization(url: URL): void {
    this.authorizationUrl = url
  }

  invalidateCredentials(scope: "all" | "client" | "tokens" | "verifier" | "discovery"): void {
    if (scope === "verifier") return
    if (scope === "tokens") this.#change({ tokens: undefined })
    else if (scope === "discovery") this.#change({ discovery: undefined })
    else this.#change({ client: undefined, tokens: undefined })
  }

  #change(change: Partial<OAuthSession>): void {
    this.session = { ...this.session, ...change }
    this.#keep(this.session)
  }
}
