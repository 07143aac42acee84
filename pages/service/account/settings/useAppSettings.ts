/*
 * Reads the settings from the service, fills in defaults for what it left out, and lays the local
 * overrides on top. Both hooks suspend until the settings are there.
 */
import { useSuspenseQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import { procedureUtils } from "../../query/index.ts"
import { accountStaleTime } from "../accountStaleTime.ts"
import { applyOverrides, useSettingOverrides } from "../debug/settingOverrides.ts"
import { withWorkAccessDefault, type AppSettings } from "./appSettings.ts"

/** What the signed-in person's organization and plan have set. */
export function useAppSettings(): AppSettings {
  const { data } = useSuspenseQuery(
    procedureUtils.settings.get.queryOptions(undefined, {
      staleTime: accountStaleTime,
      select: withWorkAccessDefault
    })
  )
  const overrides = useSettingOverrides()
  // Keeps the same object between renders until the settings or the overrides change, so it can
  // serve as a dependency.
  return useMemo(() => applyOverrides(data, overrides), [data, overrides])
}

export function useAppSetting<Name extends keyof AppSettings>(name: Name): AppSettings[Name] {
  return useAppSettings()[name]
}
