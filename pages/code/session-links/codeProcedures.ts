import { createContext, useContext } from "react"
import type { RouteRead } from "../../routes/index.ts"
import type {
  GitProvider,
  GitProviderConnectionStatus
} from "../git-providers/useApprovedGitProviderHosts.ts"
import type { CodeSessionProcedures } from "../sessions/sessionReads.ts"

/** What the page asks of the code service. */
export interface CodeProcedures extends CodeSessionProcedures {
  readonly gitProvider: {
    readonly connectionStatus: {
      readonly queryOptions: (input: {
        readonly provider: GitProvider
      }) => RouteRead<GitProviderConnectionStatus>
    }
  }
}

/** Stands around whatever speaks to the code service. */
export const CodeProceduresContext = createContext<CodeProcedures | null>(null)

/** Null where the page has no way to the code service. */
export const useCodeTRPC = (): CodeProcedures | null => useContext(CodeProceduresContext)
