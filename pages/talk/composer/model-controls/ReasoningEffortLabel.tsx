import { NAMED_REASONING_EFFORTS } from "#shared/service/code/projects.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** How much a model thinks, in words. A level that nobody knows yet is its own name. */
export function ReasoningEffortLabel({ effort }: { readonly effort: string }) {
  const t = useTranslations("Chat.chat_input.model_selector.effort")
  const known = NAMED_REASONING_EFFORTS.find((one) => one === effort)
  return known ? t(known) : effort
}
