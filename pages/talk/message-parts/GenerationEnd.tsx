import type { GenerationStatus } from "#shared/records/chat/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"

/** Says so when an answer has not come to its own end. */
export function GenerationEnd({ status }: { readonly status: GenerationStatus }) {
  const t = useTranslations("Chat.message.end")
  if (status === "success") return null
  return <p className="mt-3.5 text-ui-sm text-muted select-none">{t(status)}</p>
}
