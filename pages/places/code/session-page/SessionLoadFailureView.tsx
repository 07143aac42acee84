import { SivoAlert } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SessionLoadFailure } from "../../../coding/failures/index.ts"

const worded = { oska_config_invalid: true, too_new: true, damaged: true, missing: true } as const

interface SessionLoadFailureViewProps {
  readonly failure: SessionLoadFailure
  readonly onRetry: () => void
}

/** Stands in the place of a session that can't be shown. */
export function SessionLoadFailureView({ failure, onRetry }: SessionLoadFailureViewProps) {
  const t = useTranslations("Code.session.load_failure")
  const { reason, message } = failure
  const key = Object.hasOwn(worded, reason) ? (reason as keyof typeof worded) : "unknown"
  return (
    <div className="min-h-0 flex-1 overflow-y-auto">
      <div className="mx-auto w-[min(var(--measure),100%-2*var(--hang))] py-8">
        <SivoAlert status="warning" title={t("title")} className="-mx-hang">
          <p>{t(key)}</p>
          {message && (
            <pre dir="auto" className="mt-2 font-mono text-code wrap-anywhere whitespace-pre-wrap">
              {message}
            </pre>
          )}
          <SivoAlert.PrimaryAction onClick={onRetry}>{t("retry")}</SivoAlert.PrimaryAction>
        </SivoAlert>
      </div>
    </div>
  )
}
