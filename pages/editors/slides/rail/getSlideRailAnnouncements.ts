import type { Announcements, ScreenReaderInstructions, UniqueIdentifier } from "@dnd-kit/core"
import type { useTranslations } from "../../../base/i18n/index.ts"

/** What is read out while a slide is dragged. Where it came to is told once the deck has it there. */
export function getSlideRailAnnouncements(
  t: ReturnType<typeof useTranslations<"SlideRail">>,
  slideIds: readonly string[]
): {
  readonly announcements: Announcements
  readonly screenReaderInstructions: ScreenReaderInstructions
} {
  const numberOf = (id: UniqueIdentifier): number => slideIds.indexOf(String(id)) + 1
  return {
    announcements: {
      onDragStart: ({ active }) => t("slide_drag_started", { number: numberOf(active.id) }),
      onDragOver: ({ active, over }) =>
        over
          ? t("slide_drag_moved", { from: numberOf(active.id), to: numberOf(over.id) })
          : undefined,
      onDragEnd: () => undefined,
      onDragCancel: ({ active }) => t("slide_drag_cancelled", { number: numberOf(active.id) })
    },
    screenReaderInstructions: { draggable: t("slide_drag_instructions") }
  }
}
