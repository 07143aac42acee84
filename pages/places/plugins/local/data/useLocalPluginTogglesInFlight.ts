import { useMutationState } from "@tanstack/react-query"
import type { LocalPluginSwitch } from "#shared/records/local-plugins/LocalPlugin.ts"
import { UNREACHABLE_KEY, useOptionalCodeTRPC } from "../../../../service/code-procedures/index.ts"
import { queryClient } from "../../../../service/query/index.ts"

/** What the page has asked for and does not have yet, in the order in which it was asked. */
export function useLocalPluginTogglesInFlight(): readonly LocalPluginSwitch[] {
  const mutationKey =
    useOptionalCodeTRPC()?.sessionConfig.setHostPluginEnabled.mutationKey() ?? UNREACHABLE_KEY
  return useMutationState(
    {
      filters: { mutationKey, status: "pending" },
      select: ({ state }) => state.variables as LocalPluginSwitch
    },
    queryClient
  )
}
