/*
 * Puts a menu behind an icon button, with one entry for each change that fits the type of the
 * document. Choosing an entry runs the caller's save first and asks the assistant only after that,
 * so the request never overtakes the save. The button is disabled while nothing can be asked and
 * shows its loading state while the save runs. A text from the save is shown as an error toast and
 * ends the attempt there.
 */
import { useState } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  IconSparkle,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuTrigger,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CanvaToolbarMenuItem } from "../../../documents/canvas-frame/index.ts"
import { getQuickActions } from "../../../documents/canvas-records/index.ts"
import { listActions, useAskForChange } from "./useAskForChange.ts"

export interface QuickActionsProps {
  readonly canva: CanvasRecord
  /** The assistant changes the saved version: brings that up to date, or says why it can't. */
  readonly save: () => Promise<string | null>
}

/** What the assistant can do with the whole document, at a press. */
export function QuickActions({ canva, save }: QuickActionsProps) {
  const t = useTranslations("Chat.canvas.actions")
  const { canAsk, ask } = useAskForChange(canva)
  const [isSaving, setIsSaving] = useState(false)
  const askOnceSaved = async (id: Parameters<typeof ask>[0]): Promise<void> => {
    setIsSaving(true)
    // The loading state ends even when the save rejects. The rejection still leaves this function,
    // so neither the request nor the toast follows.
    const obstacle = await save().finally(() => setIsSaving(false))
    if (obstacle === null) await ask(id)
    else toast.error(obstacle)
  }
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton
          variant="ghost"
          size="sm"
          mode="icon-only"
          icon={IconSparkle}
          isDisabled={!canAsk}
          isLoading={isSaving}
          aria-label={t("name")}
        />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end">
        {listActions(getQuickActions(canva.type)).map(({ id, icon }) => (
          <CanvaToolbarMenuItem key={id} icon={icon} onSelect={() => void askOnceSaved(id)}>
            {t(`${id}.label`)}
          </CanvaToolbarMenuItem>
        ))}
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
