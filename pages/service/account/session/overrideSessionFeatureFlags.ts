import type { QueryClient } from "@tanstack/react-query"
import { applyFeatureFlagOverrides } from "#shared/service/feature-flags/applyFeatureFlagOverrides.ts"
import type { FeatureFlags, UserSession } from "#shared/service/session.ts"
import { USER_SESSION_QUERY_KEY } from "./userSessionQuery.ts"

/** Everybody who reads the session sees these flags. The cached one stays as the service sent it. */
export function overrideSessionFeatureFlags(
  queryClient: QueryClient,
  overrides: FeatureFlags | undefined
): void {
  if (!overrides || Object.keys(overrides).length === 0) return
  queryClient.setQueryDefaults(USER_SESSION_QUERY_KEY, {
    select: (session: UserSession) => ({
      ...session,
      organization: {
        ...session.organization,
        featureFlags: applyFeatureFlagOverrides(session.organization.featureFlags, overrides)
      }
    })
  })
}
