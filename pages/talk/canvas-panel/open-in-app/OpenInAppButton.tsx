import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { AppOpening } from "./useOpenInApp.ts"

/** Stands among the tools of a document, with an `OpenInAppNotice` below them. */
export function OpenInAppButton({ app, state, open }: AppOpening) {
  const t = useTranslations("Chat.canvas.panel.open_in_app")
  return (
    <SivoButton
      variant="ghost"
      size="sm"
      className="min-w-0"
      isLoading={state.type.startsWith("uploading")}
      onClick={() => void open()}
    >
      {t("open", { app: app.label })}
    </SivoButton>
  )
}
