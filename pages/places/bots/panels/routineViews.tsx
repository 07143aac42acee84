import type { ReactNode } from "react"
import {
  IconBolt,
  IconClock,
  SivoBadge,
  SivoButton,
  SivoPerWordCrossfade
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { toFileNameParts } from "../../../bots/documents/index.ts"
import type { Routine, RoutineWhen } from "../../../parts/schedules/index.ts"
import { toDoesParts } from "./doesParts.ts"
import { routineWhenWords } from "./routineWhenWords.ts"

/**
 * The kind picks the icon and is the translation key as well. The label sits on the span, so the
 * icon itself is hidden from screen readers.
 */
export function RoutineGlyph({ kind }: Pick<Routine, "kind">) {
  const t = useTranslations("Bots.panels")
  const Icon = kind === "schedule" ? IconClock : IconBolt
  return (
    <span role="img" aria-label={t(kind)} className="shrink-0 text-muted">
      <Icon aria-hidden size={16} />
    </span>
  )
}

interface WhenLabelProps {
  /**
   * Set on the span, so that another element can refer to the label.
   */
  readonly id: string
  readonly when: RoutineWhen | null
}

/** Keeps its place where there is nothing to say. */
export function WhenLabel({ id, when }: WhenLabelProps) {
  const t = useTranslations("Bots.panels")
  // For a paused routine these are the words for its kind, which go into a badge below.
  const words = when && routineWhenWords(when, t)
  return (
    <span
      id={id}
      className="shrink-0 text-end text-ui-xs whitespace-nowrap text-subtle tabular-nums"
    >
      {when?.kind === "paused" ? <SivoBadge>{words}</SivoBadge> : words}
    </span>
  )
}

interface PauseButtonProps {
  readonly routine: Routine
  /**
   * The button doesn't wait for the promise, so a failure has to be handled inside, as pause in
   * useRoutines does.
   */
  readonly onPause: (routine: Routine, paused: boolean) => Promise<void>
}

/**
 * Asks for the opposite of the routine's present flag. Given a routine from useRoutines, which
 * carries the wish at once, the words swap before the service has answered.
 */
export function PauseButton({ routine, onPause }: PauseButtonProps) {
  const t = useTranslations("Bots.panels")
  const { paused } = routine.summary
  return (
    <SivoButton variant="ghost" size="sm" onClick={() => void onPause(routine, !paused)}>
      <SwapText text={t(paused ? "resume" : "pause")} />
    </SivoButton>
  )
}

/**
 * The text is its own key, so other words count as another phrase.
 */
const SwapText = ({ text }: { readonly text: string }) => (
  <SivoPerWordCrossfade phraseKey={text}>{text}</SivoPerWordCrossfade>
)

/**
 * Field renders a bare dt and dd, so it belongs inside a dl of its caller.
 */
interface FieldProps {
  readonly label: string
  readonly children: ReactNode
}

/** One thing that is known of a routine. */
export const Field = ({ label, children }: FieldProps) => (
  <>
    <dt className="text-subtle">{label}</dt>
    <dd className="wrap-anywhere">{children}</dd>
  </>
)

/** Leads to what a routine is about. */
interface RoutineDocuments {
  /** Null for what is no document of the bot. */
  readonly pathOf: (written: string) => string | null
  /**
   * Gets the path that pathOf has returned, not the name as it was written.
   */
  readonly onOpen: (path: string) => void
}

interface DoesTextProps {
  readonly does: string
  readonly documents: RoutineDocuments | null
}

/** What a routine does, with links to the documents that it names. */
export function DoesText({ does, documents }: DoesTextProps) {
  // Without documents nothing could be opened, so the text isn't searched and stays whole,
  // backticks included.
  if (!documents) return <bdi>{does}</bdi>
  return (
    <bdi>
      {toDoesParts(does, documents.pathOf).map((part, place) =>
        part.kind === "text" ? (
          part.text
        ) : (
          <PanelLink
            // oxlint-disable-next-line react/no-array-index-key -- a document may be named twice
            key={place}
            title={part.path}
            onClick={() => documents.onOpen(part.path)}
          >
            {toFileNameParts(part.path).fileName}
          </PanelLink>
        )
      )}
    </bdi>
  )
}

/**
 * Spread onto the button before its className, so the look stays the same whatever is passed.
 */
interface PanelLinkProps {
  readonly title?: string
  readonly onClick: () => void
  readonly children: string
}

/** Within a text, to something else of the bot. */
export const PanelLink = (props: PanelLinkProps) => (
  <button type="button" {...props} className="text-brand underline underline-offset-2" />
)
