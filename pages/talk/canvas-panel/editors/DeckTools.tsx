/*
 * Forms the toolbar above a deck: versions, opening in an app, sharing, download and quick
 * actions. Download and opening in an app are given the deck's draft, or its way to read the file,
 * and not just the saved record. Sharing and the quick actions get the same `save`, which flushes
 * the slide editor and reports what stands in the way. Both are offered only to people who may ask
 * for changes.
 */
import { IconShare, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CanvaDownloadMenu } from "../../../documents/canvas-frame/index.ts"
import type { DeckDraft } from "../../../editors/slides/index.ts"
import { flushPresentationBeforeCanvaAction, QuickActions } from "../../open-canvas/index.ts"
import { getPresentationEditor } from "../drafts/deckDrafts.ts"
import { OpenInAppButton } from "../open-in-app/OpenInAppButton.tsx"
import { OpenInAppNotice } from "../open-in-app/OpenInAppNotice.tsx"
import { useOpenInApp } from "../open-in-app/useOpenInApp.ts"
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
  // A second translator rooted at "Chat", because the messages of a blocked flush are keys from
  // there and not from the panel's own texts.
  const says = useTranslations("Chat")
  const { files, isExporting, hasBeenExported, download } = useCanvaFile(canva, deck)
  const opening = useOpenInApp(canva, { readDeck: deck.readFile })
  // Resolves to a translated message when the flush is blocked and gives one, and to null
  // otherwise. Callers thus read a string as the reason not to go on.
  const save = async (): Promise<string | null> => {
    // Looked up at each call and not while rendering, so that the flush gets the editor that is
    // there at that moment.
    const controller = getPresentationEditor(canva, deck)
    const result = await flushPresentationBeforeCanvaAction({ controller, isAutomatic: false })
    return result.status === "blocked" && result.message ? says(result.message) : null
  }
  const sharing = useSharing(canva, deck, save)
  return (
    <div className="flex flex-col gap-2">
      <div className="flex min-h-8 items-center gap-1">
        <VersionSwitch canva={canva} versions={versions} />
        <span className="flex-1" />
        {opening && <OpenInAppButton {...opening} />}
        {canAsk && (
          <SivoButton
            variant="ghost"
            size="sm"
            mode="icon-only"
            icon={IconShare}
            isLoading={sharing.isSaving}
            aria-label={t("share")}
            onClick={() => void sharing.share()}
          />
        )}
        <CanvaDownloadMenu
          files={files}
          isDisabled={isExporting}
          hasSucceeded={hasBeenExported}
          onDownload={(item) => void download(item)}
        />
        {canAsk && <QuickActions canva={canva} save={save} />}
      </div>
      {opening && <OpenInAppNotice {...opening} />}
      {sharing.dialog}
    </div>
  )
}
