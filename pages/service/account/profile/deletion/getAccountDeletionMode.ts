/*
 * Decides from three client settings how an account may be deleted.
 */
import type { ClientEnv } from "#shared/service/client.ts"

/** "ory" deletes only after a fresh sign-in. */
export type AccountDeletionMode = "direct" | "ory" | "disabled"

type Env = Pick<
  ClientEnv,
  "NEXT_PUBLIC_READ_ONLY_PROFILE" | "NEXT_PUBLIC_IDP_PROVIDER" | "NEXT_PUBLIC_ORY_API_URL"
>

export function getAccountDeletionMode(env: Env): AccountDeletionMode {
  const provider = env.NEXT_PUBLIC_IDP_PROVIDER
  // Checked first, so a read-only profile with "ory" ends up "disabled" even when an Ory address
  // is set.
  if (env.NEXT_PUBLIC_READ_ONLY_PROFILE) return provider === "ory" ? "disabled" : "direct"
  if (provider === "keycloak") return "direct"
  return env.NEXT_PUBLIC_ORY_API_URL ? "ory" : "disabled"
}
