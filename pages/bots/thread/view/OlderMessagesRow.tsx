import { SivoButton, SivoLoader } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { OlderMessages } from "../useThread.ts"

/** Stands before the first message that is here, as long as there are earlier ones. */
export function OlderMessagesRow({ older }: { readonly older: OlderMessages }) {
  const t = useTranslations("Bots.thread.older")
  if (older.status === "none") return null
  return (
    // It has the same height in each state: nothing below it moves.
    <div
      role="status"
      className="flex h-10 items-center justify-center gap-2 text-ui-sm text-muted"
    >
      {older.status === "loading" && <SivoLoader size="sm" aria-label={t("loading")} />}
      {older.status === "failed" && (
        <>
          {t("failed")}
          <SivoButton variant="ghost" size="sm" onClick={older.load}>
            {t("retry")}
          </SivoButton>
        </>
      )}
    </div>
  )
}
