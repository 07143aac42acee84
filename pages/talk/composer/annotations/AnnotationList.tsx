/*
 * Lays comments out as a wrapping row of pills that scrolls once it gets too high. It holds no
 * state: an edit or a removal goes out with the id of its comment, and the owner answers with new
 * items. Translations come from the props or else from the page's hook, which is called in a
 * component of its own so that it never depends on a condition.
 */
import { cn } from "../../../base/design-system/index.ts"
import { AnnotationPill } from "./AnnotationPill.tsx"
import type { AnnotationListItem } from "./AnnotationView.ts"
import {
  useTextAnnotationTranslations,
  type TextAnnotationTranslations
} from "./useTextAnnotationTranslations.ts"

export interface AnnotationListProps {
  /**
   * The id is both the React key and what the callbacks are given, so it must be unique in the
   * list.
   */
  readonly items: readonly AnnotationListItem[]
  /** Without it the comments can only be read. */
  readonly onInstructionChange?: (id: string, instruction: string) => void
  /**
   * Without it the pills have no remove button.
   */
  readonly onRemove?: (id: string) => void
  readonly isDisabled?: boolean
  /** In place of the page's own texts. */
  readonly translations?: TextAnnotationTranslations
  readonly className?: string
}

export function AnnotationList({ translations, ...list }: AnnotationListProps) {
  return translations ? (
    <AnnotationListContent {...list} t={translations} />
  ) : (
    <AnnotationListWithTexts {...list} />
  )
}

type ContentProps = Omit<AnnotationListProps, "translations">

function AnnotationListWithTexts(list: ContentProps) {
  return <AnnotationListContent {...list} t={useTextAnnotationTranslations()} />
}

/** The comments that go with a message, a pill for each. */
function AnnotationListContent({
  items,
  onInstructionChange,
  onRemove,
  isDisabled = false,
  className,
  t
}: ContentProps & { readonly t: TextAnnotationTranslations }) {
  // No comments leave no trace, not even an empty list with a name for screen readers.
  if (items.length === 0) return null
  return (
    <ul
      aria-label={t("list")}
      className={cn("flex max-h-32 flex-wrap gap-1.5 overflow-y-auto", className)}
    >
      {items.map(({ id, onShowPlace, ...view }) => (
        <li key={id} className="flex max-w-full min-w-0">
          <AnnotationPill
            view={view}
            isDisabled={isDisabled}
            translations={t}
            onShowPlace={onShowPlace}
            onInstructionChange={
              onInstructionChange && ((instruction) => onInstructionChange(id, instruction))
            }
            onRemove={onRemove && (() => onRemove(id))}
          />
        </li>
      ))}
    </ul>
  )
}
