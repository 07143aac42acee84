import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { OpenInAppNotice } from "../open-in-app/OpenInAppNotice.tsx"
import { VersionSwitch, type VersionSwitchProps } from "../versions/VersionSwitch.tsx"
import { useCanvaFile } from "./useCanvaFile.ts"

/** Leads to other versions of a deck, and gives it to other programs. */
export function DeckTools({
  canva,
  versions
}: VersionSwitchProps & { readonly canva: CanvasRecord }) {
  const t = useTranslations("Chat.canvas.panel")
  const { download, opening, question } = useCanvaFile(canva)
  return (
    <div className="flex flex-col gap-2">
      <div className="flex min-h-8 flex-wrap items-center gap-1">
        <VersionSwitch canva={canva} versions={versions} />
        {download && (
          <SivoButton
            variant="ghost"
            size="sm"
            isDisabled={download.isRunning}
            onClick={download.begin}
          >
            {t("download", { format: download.format })}
          </SivoButton>
        )}
        {opening && (
          <SivoButton
            variant="ghost"
            size="sm"
            isLoading={opening.state.type.startsWith("uploading")}
            onClick={() => void opening.open()}
          >
            {t("open_in_app.open", { app: opening.app.label })}
          </SivoButton>
        )}
      </div>
      {opening && <OpenInAppNotice {...opening} />}
      {question}
    </div>
  )
}
