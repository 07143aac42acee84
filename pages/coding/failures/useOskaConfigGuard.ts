import { useTranslations } from "../../base/i18n/index.ts"
import { codeTrpcKeys } from "../../service/code-procedures/index.ts"
import { queryClient } from "../../service/query/index.ts"
import { getOskaConfigErrorMessage } from "./getSessionLoadFailure.ts"
import { showFullTextToast } from "./showFullTextToast.tsx"

/**
 * Gives the check of a submit: a session that can't read the agent's settings would end before it began. The
 * composer has asked with them for the models of its place.
 */
export function useOskaConfigGuard(): () => boolean {
  const t = useTranslations("Code.home")
  return () => {
    const filter = {
      ...codeTrpcKeys.sessionConfig.listModels.pathFilter(),
      type: "active" as const
    }
    const problem = queryClient
      .getQueryCache()
      .findAll(filter)
      .map(({ state }) => getOskaConfigErrorMessage(state.error))
      .find((message) => message !== undefined)
    if (problem === undefined) return true
    showFullTextToast("error", t("settings_invalid", { problem }), "oska-config")
    // Whoever has mended them sends once more.
    void queryClient.invalidateQueries(filter)
    return false
  }
}
