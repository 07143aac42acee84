import type { FrontendApi } from "@ory/client-fetch"
import { statusOf } from "./settings-flow/updateSettings.ts"

/** The identity service's own limit, where nobody has set another. */
export const DEFAULT_ORY_PRIVILEGED_SESSION_MAX_AGE_SECONDS = 15 * 60

/** How long the most delicate things may still be done; 0 or less when the sign-in is too old. */
export async function getPrivilegedSessionSecondsLeftOrThrow(
  ory: Pick<FrontendApi, "toSession">,
  maxAgeSeconds = DEFAULT_ORY_PRIVILEGED_SESSION_MAX_AGE_SECONDS
): Promise<number> {
  try {
    const { authenticated_at: signedInAt } = await ory.toSession()
    if (!signedInAt) return 0
    return maxAgeSeconds - (Date.now() - new Date(signedInAt).getTime()) / 1000
  } catch (error) {
    const status = statusOf(error)
    if (status === 401 || status === 403) return 0
    throw error
  }
}

/** Without an answer nobody is taken to have signed in lately. */
export const getPrivilegedSessionSecondsLeft = (
  ory: Pick<FrontendApi, "toSession">,
  maxAgeSeconds?: number
): Promise<number> => getPrivilegedSessionSecondsLeftOrThrow(ory, maxAgeSeconds).catch(() => 0)
