import { IconShare, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CanvaDownloadMenu } from "../../../documents/canvas-frame/index.ts"
import type { DeckDraft } from "../../../editors/slides/index.ts"
import { flushPresentationBeforeCanvaAction, QuickActions } from "../../open-canvas/index.ts"
import { getPresentationEditor } from "../drafts/deckDrafts.ts"
import { OpenInAppNotice } from "../open-in-app/OpenInAppNotice.tsx"
import { useSharing } from "../sharing/useSharing.tsx"
import { VersionSwitch, type VersionSwitchProps } from "../versions/VersionSwitch.tsx"
import { useCanvaFile } from "./useCanvaFile.ts"

export interface DeckToolsProps extends VersionSwitchProps {
  readonly deck: DeckDraft
  /** The person may ask for changes, and give the deck to others. */
  readonly canAsk: boolean
}

/** Leads to other versions of a deck, and gives it to other programs and people. */
export function DeckTools({ canva, versions, deck, canAsk }: DeckToolsProps) {
  const t = useTranslations("Chat.canvas.panel")
  const says = useTranslations("Chat")
  const { files, isExporting, hasBeenExported, download, opening, question } = useCanvaFile(
    canva,
    deck
  )
  const sharing = useSharing(canva, deck, async () => {
    const controller = getPresentationEditor(canva, deck)
    const result = await flushPresentationBeforeCanvaAction({ controller, isAutomatic: false })
    return result.status === "blocked" && result.message ? says(result.message) : null
  })
  return (
    <div className="flex flex-col gap-2">
      <div className="flex min-h-8 items-center gap-1">
        <VersionSwitch canva={canva} versions={versions} />
        <span className="flex-1" />
        {opening && (
          <SivoButton
            variant="ghost"
            size="sm"
            className="min-w-0"
            isLoading={opening.state.type.startsWith("uploading")}
            onClick={() => void opening.open()}
          >
            {t("open_in_app.open", { app: opening.app.label })}
          </SivoButton>
        )}
        {canAsk && (
          <SivoButton
            variant="ghost"
            size="sm"
            mode="icon-only"
            icon={IconShare}
            aria-label={t("share")}
            title={t("share")}
            onClick={() => void sharing.share()}
          />
        )}
        <CanvaDownloadMenu
          files={files}
          isDisabled={isExporting}
          hasSucceeded={hasBeenExported}
          onDownload={(item) => void download(item)}
        />
        {canAsk && <QuickActions canva={canva} />}
      </div>
      {opening && <OpenInAppNotice {...opening} />}
      {question}
      {sharing.dialog}
    </div>
  )
}
