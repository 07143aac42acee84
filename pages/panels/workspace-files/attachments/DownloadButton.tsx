/*
 * Renders the button that asks for a download and reports the click to telemetry. The parent does
 * the download itself and passes its progress back as `downloading`, which disables the button.
 */
import { filesModule } from "#shared/desktop/modules/index.ts"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { PreviewFallbackButton } from "../../../parts/previews/index.ts"
import { useOskaModule } from "../../dock/index.ts"

export interface DownloadButtonProps {
  readonly onDownload: () => void
  readonly downloading?: boolean
}

export function DownloadButton({ onDownload, downloading = false }: DownloadButtonProps) {
  const { t } = useOskaModule(filesModule)
  return (
    <PreviewFallbackButton
      variant="secondary"
      isDisabled={downloading}
      onClick={() => {
        // The event follows the callback, so it counts clicks, not finished downloads.
        onDownload()
        track(TrackingEventName.OSKA_FILE_ACTION, { action: "download" })
      }}
    >
      {t("attachment_download")}
    </PreviewFallbackButton>
  )
}
