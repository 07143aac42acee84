/*
 * Shows a comment as a short pill, and in a popover card its passage and full text. Whether the
 * card is open is up to useAnnotationCard, which the pill tells about hovering, presses and keys.
 * The text isn't kept here either: each change goes straight to onInstructionChange, and the field
 * shows what comes back in view, so an owner that doesn't store the change leaves the field as it
 * was.
 */
import {
  cn,
  IconMsgContent,
  IconXmark,
  SivoButton,
  SivoPopover,
  SivoPopoverAnchor,
  SivoPopoverContent,
  SivoTextarea
} from "../../../base/design-system/index.ts"
import { AnnotationSelectedText } from "./AnnotationSelectedText.tsx"
import { getAnnotationPillLabel, type AnnotationView } from "./AnnotationView.ts"
import { useAnnotationCard } from "./useAnnotationCard.ts"
import {
  useTextAnnotationTranslations,
  type TextAnnotationTranslations
} from "./useTextAnnotationTranslations.ts"

export interface AnnotationPillProps {
  readonly view: AnnotationView
  /** Without it the comment can only be read. */
  readonly onInstructionChange?: ((instruction: string) => void) | undefined
  /**
   * Without it the pill has no remove button.
   */
  readonly onRemove?: (() => void) | undefined
  /** Opens the place that the comment is about. */
  readonly onShowPlace?: (() => void) | undefined
  readonly isDisabled?: boolean
  /** In place of the page's own texts. */
  readonly translations?: TextAnnotationTranslations | undefined
}

export function AnnotationPill({ translations, ...pill }: AnnotationPillProps) {
  return translations ? (
    <AnnotationPillContent {...pill} t={translations} />
  ) : (
    <AnnotationPillWithTexts {...pill} />
  )
}

type ContentProps = Omit<AnnotationPillProps, "translations">

/**
 * Calls the hook in a component of its own, since a pill with given translations must not call it
 * under a condition.
 */
function AnnotationPillWithTexts(pill: ContentProps) {
  return <AnnotationPillContent {...pill} t={useTextAnnotationTranslations()} />
}

/** The start of a comment, and the whole of it in a card. */
function AnnotationPillContent({
  view,
  onInstructionChange,
  onRemove,
  onShowPlace,
  isDisabled = false,
  t
}: ContentProps & { readonly t: TextAnnotationTranslations }) {
  const isEditable = onInstructionChange !== undefined
  // Here pill and field are refs for the two elements below, while card holds the open state and
  // the handlers.
  const { pill, field, ...card } = useAnnotationCard({ isDisabled, isEditable })
  const label = getAnnotationPillLabel(view)
  // The card's content does not contain the pill, so a press on the pill counts as one outside. If
  // the popover closed the card for it, the click that follows could find it closed and open it
  // again; the pill's own press handler decides instead.
  const isInside = (target: EventTarget | null) => pill.current?.contains(target as Node) ?? false
  // A blank passage gives an empty string, for which React shows nothing, and which also keeps the
  // button around it from being rendered.
  const passage = view.selectedText.trim() && (
    <AnnotationSelectedText selectedText={view.selectedText} />
  )
  const showPlace = () => {
    // The pressed button goes away with the card, so the focus is first put on the pill and not
    // lost. The place is opened last and can then take the focus for itself.
    pill.current?.focus()
    card.close()
    onShowPlace?.()
  }
  // A touch is not taken for hovering, because the tap also brings a click. Pill and card both
  // report hovering, so the pointer can move from one to the other and still count as being there.
  return (
    <SivoPopover open={card.isOpen} onOpenChange={(isOpen) => !isOpen && card.close()}>
      <SivoPopoverAnchor asChild>
        <span
          onPointerEnter={({ pointerType }) => pointerType !== "touch" && card.hover(true)}
          onPointerLeave={() => card.hover(false)}
          className={cn(
            "inline-flex h-7 max-w-full min-w-0 items-center rounded-control bg-card text-ui-sm inset-ring inset-ring-default",
            isDisabled && "text-muted"
          )}
        >
          <button
            ref={pill}
            type="button"
            disabled={isDisabled}
            aria-haspopup="dialog"
            aria-expanded={card.isOpen}
            aria-controls={card.isOpen ? card.cardId : undefined}
            onClick={card.press}
            className="flex h-full min-w-0 items-center gap-1.5 rounded-control px-2 outline-none focus-visible:ring-2 focus-visible:ring-focus"
          >
            <IconMsgContent size={16} aria-hidden className="shrink-0 text-muted" />
            <span className="max-w-60 min-w-0 truncate">{label}</span>
          </button>
          {onRemove && (
            <SivoButton
              variant="ghost"
              size="xs"
              mode="icon-only"
              icon={IconXmark}
              isDisabled={isDisabled}
              aria-label={t("remove", { label })}
              onClick={onRemove}
              className="me-0.75 -ms-1"
            />
          )}
        </span>
      </SivoPopoverAnchor>
      <SivoPopoverContent
        id={card.cardId}
        aria-label={t("comment")}
        className="grid gap-2"
        onPointerEnter={() => card.hover(true)}
        onPointerLeave={() => card.hover(false)}
        onKeyDown={card.handleKeyDown}
        onInteractOutside={(event) => isInside(event.target) && event.preventDefault()}
        onOpenAutoFocus={(event) => {
          // By itself the popover would move the focus into the card. One that merely opened under
          // a passing pointer must not take it from where someone is writing, so the choice is
          // left to the hook. Closing moves no focus by itself for the same reason.
          event.preventDefault()
          card.focusFieldIfPressed()
        }}
        onCloseAutoFocus={(event) => event.preventDefault()}
      >
        {passage && onShowPlace ? (
          <button
            type="button"
            onClick={showPlace}
            className="min-w-0 rounded-xs text-start outline-none hover:underline focus-visible:ring-2 focus-visible:ring-focus"
          >
            {passage}
          </button>
        ) : (
          passage
        )}
        {isEditable ? (
          <SivoTextarea
            ref={field}
            rows={3}
            aria-label={t("comment")}
            placeholder={t("placeholder")}
            value={view.instruction}
            onChange={({ target }) => onInstructionChange(target.value)}
          />
        ) : (
          <p className="wrap-anywhere whitespace-pre-wrap">{view.instruction || view.label}</p>
        )}
      </SivoPopoverContent>
    </SivoPopover>
  )
}
