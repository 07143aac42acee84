/*
 * Gives its children the means to call the code procedures, at the shared path and with the
 * session it is handed. The team check goes along as a function, so its answer can change without
 * a new render.
 */
import type { ReactNode } from "react"
import { CODE_TRPC_PATH } from "#shared/service/code/codePaths.ts"
import type { UserSession } from "#shared/service/session.ts"
import { USER_SESSION_QUERY_KEY } from "../../../service/account/index.ts"
import {
  CodeTRPCProvider,
  generateForcedSamplingHeaders,
  OptionalCodeTRPCProvider
} from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"

interface CodeAccessProps {
  readonly session: UserSession
  readonly children: ReactNode
}

/** Whatever shows sessions, repositories or plugins of this machine can ask for them. */
export function CodeAccess({ session, children }: CodeAccessProps) {
  return (
    <CodeTRPCProvider
      url={CODE_TRPC_PATH}
      session={session}
      isQuorvelTeam={isQuorvelTeam}
      generateForcedSamplingHeaders={generateForcedSamplingHeaders}
    >
      <OptionalCodeTRPCProvider>{children}</OptionalCodeTRPCProvider>
    </CodeTRPCProvider>
  )
}

/**
 * Looks into the query cache at each call. An empty cache gives false, as only a strict `true`
 * counts.
 */
const isQuorvelTeam = (): boolean =>
  queryClient.getQueryData<UserSession>(USER_SESSION_QUERY_KEY)?.user.isQuorvelTeam === true
