import { useTranslations } from "../../../base/i18n/index.ts"

const knownEfforts = ["none", "minimal", "low", "medium", "high", "xhigh"] as const

/** How much a model thinks, in words. A level that nobody knows yet is its own name. */
export function ReasoningEffortLabel({ effort }: { readonly effort: string }) {
  const t = useTranslations("Chat.chat_input.model_selector.effort")
  const known = knownEfforts.find((one) => one === effort)
  return known ? t(known) : effort
}
