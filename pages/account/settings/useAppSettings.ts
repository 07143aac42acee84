/*
 * Reads the settings through a suspending query, so callers get a value and need no loading
 * branch. `select` applies `withWorkAccessDefault` on reading, while the cache keeps the response
 * as it came.
 */
import { useSuspenseQuery } from "@tanstack/react-query"
import { procedureUtils } from "../../query/index.ts"
import { accountStaleTime } from "../accountStaleTime.ts"
import { withWorkAccessDefault, type AppSettings } from "./appSettings.ts"

/** What the signed-in person's organization and plan have set. */
export function useAppSettings(): AppSettings {
  return useSuspenseQuery(
    procedureUtils.settings.get.queryOptions(undefined, {
      staleTime: accountStaleTime,
      select: withWorkAccessDefault
    })
  ).data
}

/**
 * The name is picked after the query is read, so this suspends just as the whole does.
 */
export function useAppSetting<Name extends keyof AppSettings>(name: Name): AppSettings[Name] {
  return useAppSettings()[name]
}
