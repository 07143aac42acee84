/*
 * Renders the menu entries that add, duplicate or delete a slide. Each entry builds an intent from
 * slideId and hands it to onSlideAction, so how the deck changes is up to the caller. The deck
 * itself is read just to count its slides, and that count decides which entries are disabled.
 */
import { PRESENTATION_MAX_SLIDE_COUNT } from "#shared/records/presentations/index.ts"
import {
  IconDuplicate,
  IconPlus,
  IconTrash,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SlideIntent } from "../rail/slideFocus.ts"
import { useDeck } from "../session/DeckSessionContext.ts"

interface SlideMenuItemsProps {
  readonly slideId: string
  readonly onSlideAction: (intent: SlideIntent) => Promise<unknown>
}

/** What can be done with a slide as a whole. */
export function SlideMenuItems({ slideId, onSlideAction }: SlideMenuItemsProps) {
  const t = useTranslations("Slides")
  const { slides } = useDeck()
  // Adding and duplicating both make one slide more, so both stop at the maximum. Deleting needs
  // at least two slides, so the last one stays.
  const isFull = slides.length >= PRESENTATION_MAX_SLIDE_COUNT
  return (
    <>
      <SivoDropdownMenuItem
        icon={IconPlus}
        disabled={isFull}
        onSelect={() =>
          void onSlideAction({ kind: "slide.add", afterSlideId: slideId, placement: "insert" })
        }
      >
        {t("new_slide")}
      </SivoDropdownMenuItem>
      <SivoDropdownMenuItem
        icon={IconDuplicate}
        disabled={isFull}
        onSelect={() => void onSlideAction({ kind: "slide.duplicate", slideId })}
      >
        {t("duplicate_slide")}
      </SivoDropdownMenuItem>
      <SivoDropdownMenuSeparator />
      <SivoDropdownMenuItem
        icon={IconTrash}
        isDestructive
        disabled={slides.length < 2}
        onSelect={() => void onSlideAction({ kind: "slide.delete", slideId })}
      >
        {t("delete_slide")}
      </SivoDropdownMenuItem>
    </>
  )
}
