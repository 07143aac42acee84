import type {
  ClientToolCall,
  ClientToolPermissionRequest,
  PlatformCredentialsRequest
} from "#shared/desktop/agent-runtime/appRequests.ts"
import type { ParamsOf } from "#shared/desktop/agent-runtime/methods.ts"
import type { ProcessTransportOptions } from "../transport/ProcessAppServerTransport.ts"

type Unsubscribe = () => void

/** Gives a runtime what it needs to speak with the service for the account. */
export interface CredentialBroker {
  /** The answer is checked before it is sent. */
  readonly resolve: (request: PlatformCredentialsRequest) => Promise<unknown>
  /** Whom the credentials are meant for now. Connections of another audience are replaced. */
  readonly audience?: string | undefined
  /** Credentials given so far hold no longer. */
  readonly onInvalidated: (listener: () => void) => Unsubscribe
  readonly onAudienceChanged?: (listener: () => void) => Unsubscribe
}

/** Runs what the agent may call in the app. The signal tells that nobody waits for the result. */
export interface ClientToolExecutor {
  readonly callTool: (call: ClientToolCall, signal: AbortSignal) => Promise<unknown>
  readonly resolvePermission?: (request: ClientToolPermissionRequest) => Promise<unknown>
}

/** How a runtime is started, and what the app tells it of itself. */
export interface AppServerStartOptions extends ProcessTransportOptions, ParamsOf<"initialize"> {
  readonly platformCredentials?: CredentialBroker | undefined
  readonly clientToolExecutor?: ClientToolExecutor | undefined
}
