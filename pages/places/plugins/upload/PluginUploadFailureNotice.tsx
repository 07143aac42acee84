/*
 * Draws one failed upload as an alert with a button to dismiss it. It keeps no state: the caller
 * removes the failure, and the text may break anywhere, so that a long file name doesn't overflow.
 */
import { SivoAlert } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export interface PluginUploadFailure {
  readonly fileName: string
  /**
   * Already translated, ready to be shown.
   */
  readonly message: string
}

export interface PluginUploadFailureNoticeProps {
  readonly failure: PluginUploadFailure
  readonly onDismiss: () => void
}

/** Says why a file was not added. */
export function PluginUploadFailureNotice({
  failure: { fileName, message },
  onDismiss
}: PluginUploadFailureNoticeProps) {
  const t = useTranslations("Plugins")
  return (
    <SivoAlert
      status="danger"
      title={t("upload.error_title", { fileName })}
      className="wrap-anywhere"
    >
      {message}
      <SivoAlert.SecondaryAction onClick={onDismiss}>
        {t("upload.dismiss")}
      </SivoAlert.SecondaryAction>
    </SivoAlert>
  )
}
