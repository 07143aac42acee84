import type { UserSession } from "#shared/service/session.ts"
import { useAuthenticatedSession } from "./session/useSession.ts"
import type { AppSettings } from "./settings/appSettings.ts"
import { useAppSettings } from "./settings/useAppSettings.ts"
import { useClientEnv } from "./settings/useClientEnv.ts"

/** What decides which of the app's pages somebody may see. */
export interface Access {
  readonly session: UserSession
  readonly settings: AppSettings
  /** Whether the service has chats at all. */
  readonly servesChat: boolean
}

/** Suspends until all of it is known. */
export function useAccess(): Access {
  const { session } = useAuthenticatedSession()
  return { session, settings: useAppSettings(), servesChat: useClientEnv("SERVES_CHAT") }
}
