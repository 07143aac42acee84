/** The parts that `Issuer.ts` uses; the package has no types of its own. */
declare module "oidc-provider" {
  import type { IncomingMessage, ServerResponse } from "node:http"

  // Fits a plain `node:http` server: it takes the raw request and response and writes the reply
  // itself.
  type Answer = (request: IncomingMessage, response: ServerResponse) => Promise<void>

  export interface Interaction {
    readonly uid: string
    readonly params: { readonly client_id: string; readonly scope: string }
  }

  // Scopes are added first; `save` then stores the grant and resolves to its id.
  interface Grant {
    addOIDCScope(scope: string): void
    save(): Promise<string>
  }

  export class Provider {
    constructor(issuer: string, configuration: object)
    callback(): Answer
    interactionDetails(request: IncomingMessage, response: ServerResponse): Promise<Interaction>
    interactionFinished(
      request: IncomingMessage,
      response: ServerResponse,
      result: object
    ): Promise<void>
    /**
     * A class that hangs on the instance, so a grant is made with `new provider.Grant(...)`.
     */
    readonly Grant: new (owner: { accountId: string; clientId: string }) => Grant
  }
}
