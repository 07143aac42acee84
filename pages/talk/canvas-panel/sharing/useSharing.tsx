import { useState, type ReactNode } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SavedVersion } from "../../../service/text-drafts/index.ts"
import { getDraftVersion } from "../drafts/canvaDrafts.ts"
import { CanvaShareDialogController } from "./lateCanvaShareDialog.ts"

export interface Sharing {
  readonly share: () => Promise<void>
  /** Before it can be shared. */
  readonly isSaving: boolean
  readonly dialog: ReactNode
}

/**
 * Gives a document to colleagues. They read the saved version: `save` brings it up to date, or says why it
 * can't.
 */
export function useSharing(
  canva: CanvasRecord,
  draft: { readonly saved: SavedVersion | null } | null,
  save: () => Promise<string | null>
): Sharing {
  const t = useTranslations("Chat.canvas.panel")
  const [isSaving, setIsSaving] = useState(false)
  const [isSharing, setIsSharing] = useState(false)
  return {
    isSaving,
    share: async () => {
      setIsSaving(true)
      const obstacle = await save().finally(() => setIsSaving(false))
      if (obstacle === null) setIsSharing(true)
      else toast.error(obstacle)
    },
    dialog: isSharing && (
      <CanvaShareDialogController
        target={{
          chatId: canva.chatId,
          canvasId: canva.id,
          // The save may have made it a moment ago.
          canvasVersion: (draft && getDraftVersion(draft)) ?? canva.version
        }}
        title={canva.title || t("untitled")}
        onClose={() => setIsSharing(false)}
      />
    )
  }
}
