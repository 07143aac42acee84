/*
 * Shows what the state of an opening calls for: the dialog that connects the storage service, an
 * alert that says why it failed, or else the opener's own question.
 */
import { SivoAlert } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ConnectorDialog } from "../../../parts/connectors/index.ts"
import type { AppOpening } from "./useOpenInApp.ts"

/** What stands between a document and the app that it should open in. */
export function OpenInAppNotice({
  app,
  connector,
  returnUrl,
  state,
  open,
  goOn,
  dismiss,
  question
}: AppOpening) {
  const t = useTranslations("Chat.canvas.panel.open_in_app")
  if (state.type === "needs_connection") {
    return (
      <ConnectorDialog
        connector={connector}
        returnUrl={returnUrl}
        onConnected={() => void goOn()}
        onClose={dismiss}
      />
    )
  }
  // Idle and uploading both end here, because the question belongs to the link opener and not to
  // this state.
  if (state.type !== "failed") return question
  // For `payload_too_large` the alert can only be dismissed; other reasons also offer `open`,
  // which runs the whole upload again.
  const { errorType } = state
  return (
    <SivoAlert status="danger" title={t("failed", { app: app.label })}>
      {t(`reason.${errorType}`)}
      {errorType !== "payload_too_large" && (
        <SivoAlert.PrimaryAction onClick={() => void open()}>
          {t("try_again")}
        </SivoAlert.PrimaryAction>
      )}
      <SivoAlert.SecondaryAction onClick={dismiss}>{t("dismiss")}</SivoAlert.SecondaryAction>
    </SivoAlert>
  )
}
