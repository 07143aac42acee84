/*
 * Reads the plugin's state with a query and changes it with a mutation, both on the shared
 * queryClient and tied together by one query key. A successful save patches the cached state
 * instead of fetching it again, and the flags of both requests are folded into one status word.
 */
import { useMutation, useQuery } from "@tanstack/react-query"
import type { SecurityPluginState } from "#shared/desktop/code-settings/rpc.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { useCodeLocalSettings } from "./useCodeLocalSettings.ts"

const queryKey = ["code-local-settings", "security-plugin"]

/** The security plugin as the runtime has it. It is read anew each time that somebody looks. */
export function useOskaSecurityPlugin() {
  const t = useTranslations("settings.localCoding.securityPlugin")
  const locale = useLocale()
  const { readOskaSecurityPlugin, saveOskaSecurityPluginEnabled } = useCodeLocalSettings()
  // With gcTime 0 the cached state goes once nothing uses the query, so a later mount starts
  // without old data. Without retries a failed read becomes load_failed at once.
  const {
    data: plugin,
    isError,
    refetch
  } = useQuery({ queryKey, queryFn: readOskaSecurityPlugin, gcTime: 0, retry: false }, queryClient)
  const {
    mutate,
    isPending,
    isError: hasFailed
  } = useMutation(
    {
      mutationFn: saveOskaSecurityPluginEnabled,
      onSuccess({ turnedOff }, enabled) {
        queryClient.setQueryData<SecurityPluginState>(queryKey, (before) =>
          before?.status === "loaded" ? { ...before, enabled, collidesWith: [] } : before
        )
        // An empty list means that no other plugin was turned off, so there is nothing to tell.
        if (turnedOff.length === 0) return
        const plugins = new Intl.ListFormat(locale, { type: "conjunction" }).format(turnedOff)
        toast.info(t("turned_off", { plugins, count: turnedOff.length }))
      }
    },
    queryClient
  )
  return {
    plugin,
    status: isError ? "load_failed" : isPending ? "saving" : hasFailed ? "save_failed" : "idle",
    load: () => void refetch(),
    change: (enabled: boolean): void => {
      // A change is dropped silently while the plugin is not loaded, is locked or is still being
      // saved.
      if (plugin?.status === "loaded" && !plugin.locked && !isPending) mutate(enabled)
    }
  } as const
}
