import { useSuspenseQuery } from "@tanstack/react-query"
import type { ClientEnv } from "#shared/service/client.ts"
import { procedureUtils } from "../../query/index.ts"
import { accountStaleTime } from "../accountStaleTime.ts"

/** How the service is set up, by the service's own names. */
export function useClientEnvironment(): ClientEnv {
  return useSuspenseQuery(
    procedureUtils.client.env.queryOptions(undefined, { staleTime: accountStaleTime })
  ).data
}

export function useClientEnv<Name extends keyof ClientEnv>(name: Name): ClientEnv[Name] {
  return useClientEnvironment()[name]
}
