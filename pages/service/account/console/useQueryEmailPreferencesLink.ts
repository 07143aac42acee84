/*
 * Fetches the link through the console call from the shared context, so it needs an
 * `AnviloSharedProvider` above it. With a read-only profile the query stays disabled and sends
 * nothing by itself.
 */
import { useQuery, type UseQueryResult } from "@tanstack/react-query"
import { useAnviloSharedContext } from "./AnviloSharedProvider.tsx"

export const emailPreferencesLinkQueryKeys = { all: ["emailPreferencesLink"] } as const

export interface EmailPreferencesLink {
  /** Where the person chooses which mail to get. */
  readonly url: string
}

export function useQueryEmailPreferencesLink(): UseQueryResult<EmailPreferencesLink> {
  const { env, callDashboardFromClient } = useAnviloSharedContext()
  return useQuery({
    queryKey: emailPreferencesLinkQueryKeys.all,
    queryFn: async () => {
      const response = await callDashboardFromClient("/users/email-preferences-link")
      // The cast checks nothing at runtime; a refusal has already rejected in the call above.
      return (await response.json()) as EmailPreferencesLink
    },
    enabled: !env.NEXT_PUBLIC_READ_ONLY_PROFILE
  })
}
