import { useQuery, type QueryClient } from "@tanstack/react-query"
import { procedureUtils } from "../../query/index.ts"

type ProcedureUtils = typeof procedureUtils

/** It happens once, and then never changes back. In milliseconds. */
const staleTime = 60 * 60_000

const migrationQuery = (utils: ProcedureUtils) =>
  utils.chatWork.isMigrated.queryOptions(undefined, { staleTime, retry: false })

/** Whether the user's chats have been merged into work. Null while that cannot be told. */
export async function isChatWorkMigrated(
  queryClient: QueryClient,
  utils: ProcedureUtils
): Promise<boolean | null> {
  try {
    return await queryClient.ensureQueryData(migrationQuery(utils))
  } catch {
    return null
  }
}

/** The same for components; null until the service has told it. */
export function useIsChatWorkMigrated(): boolean | null {
  return useQuery(migrationQuery(procedureUtils)).data ?? null
}
