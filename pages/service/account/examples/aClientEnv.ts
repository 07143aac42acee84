/*
 * Builds a full client environment for examples and tests. The change is spread last, so
 * `aClientEnv({ SERVES_CHAT: false })` differs in that one field.
 */
import type { ClientEnv } from "#shared/service/client.ts"

export const aClientEnv = (change: Partial<ClientEnv> = {}): ClientEnv => ({
  WENDLE_URL: "https://oska.test/",
  SERVES_CHAT: true,
  WORK_PLUGINS_ENABLED: true,
  ENABLE_DEBUG_FOR_ADMINS: false,
  HELP_CENTER_URL: "https://help.oska.test/",
  TERMS_OF_SERVICE_URL: "https://oska.test/terms",
  PRIVACY_POLICY_URL: "https://oska.test/privacy",
  NEXT_PUBLIC_ORY_API_URL: "/api/identity",
  NEXT_PUBLIC_IDP_PROVIDER: "ory",
  NEXT_PUBLIC_READ_ONLY_PROFILE: false,
  ...change
})
