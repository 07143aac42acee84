import { cn, IconCheck, SivoLoader } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { hasFailed, UploadState } from "./UploadState.ts"

export interface UploadStateTextProps {
  readonly state: UploadState
  /** Web pages have other faults than files. */
  readonly isWebpage?: boolean | undefined
}

/** Says how far a row is. Of one that is done, a check mark says enough. */
export function UploadStateText({ state, isWebpage = false }: UploadStateTextProps) {
  const t = useTranslations("Libraries.libraryUpload")
  if (state === UploadState.SUCCESS) {
    return <IconCheck role="img" aria-label={t("success")} size={16} className="text-brand" />
  }
  const text = isWebpage && state === UploadState.INVALID ? t("invalid_url") : t(state)
  return (
    <span
      className={cn(
        "inline-flex min-w-0 items-center gap-1.5 text-ui-xs text-muted",
        hasFailed(state) && "text-danger"
      )}
    >
      {state === UploadState.UPLOADING && <SivoLoader size="xs" aria-hidden />}
      <span className="wrap-anywhere">{text}</span>
    </span>
  )
}
