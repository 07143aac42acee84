/*
 * Builds the client for the code procedures and hands it down by context, together with query
 * options that share the app's one query client. The session decides whether there is a client at
 * all, and its organization's feature flags decide how the client subscribes.
 */
import { createTRPCOptionsProxy } from "@trpc/tanstack-react-query"
import { useMemo, type ReactNode } from "react"
import type { CodeRouter } from "#shared/service/code/routes/CodeRouter.ts"
import type { UserSession } from "#shared/service/session.ts"
import { queryClient } from "../query/index.ts"
import { createCodeClient, type CodeClientOptions } from "./client/createCodeClient.ts"
import { CodeClientContext, CodeProceduresContext, useCodeTRPC } from "./useCodeTRPC.ts"

/**
 * The single-flight option is left out because it comes from the session's flags, not from the
 * caller.
 */
interface CodeTRPCProviderProps extends Omit<CodeClientOptions, "useSubscriptionSingleFlight"> {
  readonly session: Pick<UserSession, "organization"> | null
  readonly children: ReactNode
}

/** Gives the way to the code procedures to what stands in it, as long as somebody is signed in. */
export function CodeTRPCProvider({ session, children, ...client }: CodeTRPCProviderProps) {
  // Signing in or out changes what stands at this place in the tree, so React mounts the children
  // anew and their local state is lost.
  if (!session) return children
  const { zrk_subscription_single_flight: isSingleFlight } = session.organization.featureFlags
  return (
    <AuthenticatedCodeTRPCProvider
      {...client}
      useSubscriptionSingleFlight={isSingleFlight === true}
    >
      {children}
    </AuthenticatedCodeTRPCProvider>
  )
}

export function AuthenticatedCodeTRPCProvider({
  url,
  isQuorvelTeam,
  generateForcedSamplingHeaders,
  useSubscriptionSingleFlight,
  children
}: CodeClientOptions & { readonly children: ReactNode }) {
  // A new client is made when one of these inputs changes. Callers should pass functions that keep
  // their identity, or each drawing makes another client and redraws all who read the context.
  const value = useMemo(() => {
    const client = createCodeClient({
      url,
      isQuorvelTeam,
      generateForcedSamplingHeaders,
      useSubscriptionSingleFlight
    })
    return { client, procedures: createTRPCOptionsProxy<CodeRouter>({ client, queryClient }) }
  }, [url, isQuorvelTeam, generateForcedSamplingHeaders, useSubscriptionSingleFlight])
  return <CodeClientContext value={value}>{children}</CodeClientContext>
}

/** For what also stands where nobody can code. */
export function OptionalCodeTRPCProvider({ children }: { readonly children: ReactNode }) {
  return <CodeProceduresContext value={useCodeTRPC()}>{children}</CodeProceduresContext>
}
