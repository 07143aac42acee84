import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  IconSparkle,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CanvaToolbarMenuItem } from "../../../documents/canvas-frame/index.ts"
import { getQuickActions } from "../../../documents/canvas-records/index.ts"
import { listActions, useAskForChange } from "./useAskForChange.ts"

/** What the assistant can do with the whole document, at a press. */
export function QuickActions({ canva }: { readonly canva: CanvasRecord }) {
  const t = useTranslations("Chat.canvas.actions")
  const { canAsk, ask } = useAskForChange(canva)
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton
          variant="ghost"
          size="sm"
          mode="icon-only"
          icon={IconSparkle}
          isDisabled={!canAsk}
          aria-label={t("name")}
          title={t("name")}
        />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end">
        {listActions(getQuickActions(canva.type)).map(({ id, icon }) => (
          <CanvaToolbarMenuItem key={id} icon={icon} onSelect={() => void ask(id)}>
            {t(`${id}.label`)}
          </CanvaToolbarMenuItem>
        ))}
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
