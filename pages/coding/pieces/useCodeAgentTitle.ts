import { useTranslations } from "../../base/i18n/index.ts"
import { getAgentScope, useAppNavigationSelector } from "../../service/navigation/index.ts"

/** What the page of a named agent is called, and the page of all agents. */
export function useCodeAgentTitle(): string {
  const t = useTranslations("Code.agents")
  return useAppNavigationSelector(({ pathname }) => getAgentScope(pathname)) ?? t("title")
}
