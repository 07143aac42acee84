/*
 * Draws the headings as a column of buttons that scroll to their places. The scroll spy reads the
 * headings from `container` and puts them into the shared context, from which this component takes
 * them back as `items`. The button of the active heading carries `aria-current`, which also gives
 * it its look.
 */
import { cn } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useTableOfContents } from "./TableOfContentsProvider.tsx"
import { useTableOfContentsScrollSpy } from "./useTableOfContentsScrollSpy.ts"

interface TableOfContentsProps {
  /** The element with the document. */
  readonly container: Element | null
  readonly className?: string
}

/** The headings of a long document. The one that is being read is marked. */
export function TableOfContents({ container, className }: TableOfContentsProps) {
  const t = useTranslations("Markdown")
  const { items, isRendered } = useTableOfContents()
  // Has to run before the early return: it is what fills the list, so the list could never appear
  // if it were skipped.
  const { activeId, findHeading } = useTableOfContentsScrollSpy(container)
  if (!isRendered) return null
  // Indents count from the highest heading present: depths 2, 3 and 2 give 0, 12 and 0 pixels.
  const highest = Math.min(...items.map(({ depth }) => depth))
  return (
    <nav
      aria-label={t("table_of_contents")}
      className={cn("flex flex-col gap-2.5 text-ui-sm", className)}
    >
      {items.map(({ depth, id, label }) => (
        <button
          key={id}
          type="button"
          aria-current={id === activeId ? "location" : undefined}
          onClick={() => findHeading(id)?.scrollIntoView({ block: "start" })}
          style={{ paddingInlineStart: 12 * (depth - highest) }}
          className="truncate text-muted transition-colors hover:text-default aria-[current=location]:font-medium aria-[current=location]:text-default"
        >
          {label}
        </button>
      ))}
    </nav>
  )
}
