/*
 * Puts the current selection into one sentence in a polite live region that is never visible.
 * Nothing selected gives an empty text.
 */
import type { ElementState } from "#shared/records/presentations/PresentationState.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { TablePart } from "../tables/tableGrid.ts"

interface SelectionAnnouncementProps {
  readonly selected: readonly ElementState[]
  readonly tablePart: TablePart | null
}

/** Tells screen readers what is selected. */
export function SelectionAnnouncement({ selected, tablePart }: SelectionAnnouncementProps) {
  const t = useTranslations("SlideSelection")
  const say = (): string => {
    const [first, ...others] = selected
    if (!first) return ""
    // A part of a table goes before the table itself. Its index counts from 0, the spoken number
    // from 1.
    if (tablePart) {
      const part = tablePart.kind === "line" ? "line" : tablePart.axis
      return t(`parts.${part}`, { number: tablePart.index + 1 })
    }
    if (others.length > 0) return t("severalSelected", { count: selected.length })
    // Empty paragraphs are left out, so no lone colons are read.
    const texts = first.textParagraphs.map(({ text }) => text).filter(Boolean)
    return t("selected", { name: [t(`kinds.${first.kind}`), ...texts].join(": ") })
  }
  return (
    <p className="sr-only" aria-live="polite">
      {say()}
    </p>
  )
}
