import { useCallback } from "react"
import { useCodeTRPC, type CodeProcedures } from "../../service/code-procedures/index.ts"
import { queryClient } from "../../service/query/index.ts"

type ResolveRoot = CodeProcedures["projectLinks"]["resolveRoot"]

/** Says what a folder is right now: it may have changed since the last answer. */
export function useResolveRoot() {
  const { projectLinks } = useCodeTRPC()
  return useCallback(
    (input: ResolveRoot["~types"]["input"]): Promise<ResolveRoot["~types"]["output"]> =>
      queryClient.fetchQuery({ ...projectLinks.resolveRoot.queryOptions(input), staleTime: 0 }),
    [projectLinks]
  )
}
