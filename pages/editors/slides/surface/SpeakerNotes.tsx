/*
 * Shows the notes of a slide as a line that unfolds into a text field. What is typed is written to
 * the session's notes and read back from there as a draft, so the component holds no text itself.
 * A pause, leaving the field or its unmounting commits the draft, and the outcome is told in a
 * toast.
 */
import { type CSSProperties, useEffect, useEffectEvent, useSyncExternalStore } from "react"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { cn, IconChevronRightSm, SivoTextarea } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { useOutcomeToast } from "../tools/useDeckChange.ts"

interface SpeakerNotesProps {
  readonly slide: Pick<SlideState, "slideId" | "notes">
  readonly isOpen: boolean
  readonly onOpenChange: (isOpen: boolean) => void
}

/** What the speaker wants to say to this slide. Folded it shows how that begins. */
export function SpeakerNotes({ slide, isOpen, onOpenChange }: SpeakerNotesProps) {
  const t = useTranslations("Slides.notes")
  // The key makes a new field for each slide, so going to another one unmounts the old field and
  // commits what was typed there.
  return (
    <>
      <button
        type="button"
        aria-expanded={isOpen}
        className="flex h-7 min-w-0 items-center gap-1 text-ui-sm text-muted hover:text-default"
        onClick={() => onOpenChange(!isOpen)}
      >
        <IconChevronRightSm
          size={14}
          className={cn("shrink-0 transition-[rotate]", isOpen && "rotate-90 rtl:-rotate-90")}
        />
        <span className="shrink-0 font-medium">{t("label")}</span>
        {!isOpen && <span className="truncate text-subtle">{slide.notes}</span>}
      </button>
      {isOpen && <NotesField key={slide.slideId} slide={slide} />}
    </>
  )
}

/** A pause of that length ends one step of the history. */
const PAUSE_MS = 1000
/**
 * With the 1.75rem of the button above, this makes 8rem, which must stay within the 9rem that
 * fittedSlideLayout keeps free for open notes.
 */
const STYLE: CSSProperties = { height: "6.25rem" }

function NotesField({ slide: { slideId, notes } }: Pick<SpeakerNotesProps, "slide">) {
  const t = useTranslations("Slides.notes")
  const { canEdit, session } = useOpenDeck()
  const tellOutcome = useOutcomeToast()
  const draft = useSyncExternalStore(session.notes.subscribe, () => session.notes.draftOf(slideId))
  // As an effect event it sees the latest values without being a dependency, so a new render
  // neither restarts the timer nor runs the cleanup below.
  const commit = useEffectEvent(async () => tellOutcome(await session.notes.commit()))
  useEffect(() => {
    // Each new draft clears the timer of the one before. Typing at 0, 400 and 900 ms leads to one
    // commit, at 1900 ms. Null means there is no draft to commit.
    if (draft === null) return undefined
    const timer = setTimeout(() => void commit(), PAUSE_MS)
    return () => clearTimeout(timer)
  }, [draft])
  // Another slide is shown, or the editor goes.
  useEffect(() => () => void commit(), [])
  // The draft is replaced by the stored notes only when it is null, so a field that was emptied
  // stays empty.
  return (
    <SivoTextarea
      aria-label={t("field")}
      placeholder={t("placeholder")}
      dir="auto"
      readOnly={!canEdit}
      style={STYLE}
      value={draft ?? notes}
      onChange={({ currentTarget }) => session.notes.write(slideId, currentTarget.value)}
      onBlur={() => void commit()}
    />
  )
}
