import { LoadFailure, SivoLoader } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import type { EarlierMessages } from "./useEarlierMessages.ts"

/** Stands above the first message that is loaded, as long as there are older ones. */
export function EarlierMessagesMark({ history, hasFailed }: EarlierMessages) {
  const t = useTranslations("Chat.page")
  return (
    <div
      role="status"
      className="flex h-12 items-center justify-center gap-2 text-ui-sm text-muted select-none"
    >
      {hasFailed ? (
        <LoadFailure text={t("older_failed")} onRetry={() => void history.load()} />
      ) : (
        <SivoLoader size="sm" aria-label={t("older_loading")} />
      )}
    </div>
  )
}
