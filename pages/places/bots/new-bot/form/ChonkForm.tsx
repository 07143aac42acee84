/*
 * Renders a template or a free description as a sentence with blanks and leads it through to a
 * hire. The words live with the caller, in `mode.draft`; the form itself holds just which extras
 * were opened and whether a submit was tried, and `useFormParts` turns all that into text, blanks
 * and errors. Submitting goes to the first blank that is marked invalid, or else to `onHire`, and
 * the caller reports back through `isHiring` and `failure`. Enter leads from blank to blank, and
 * together with Ctrl or Meta it submits.
 */
import { useId, useRef, useState, type KeyboardEvent, type SubmitEvent } from "react"
import { flushSync } from "react-dom"
import {
  cn,
  IconPlus,
  SivoButton,
  SivoFlex,
  SivoTypographyH3,
  SivoTypographyP
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import {
  AvatarPortrait,
  chonkPlateStyle,
  KivetAvatar,
  kivetAvatarLook,
  type KivetLook
} from "../../../../bots/faces/index.ts"
import { roleFromJob } from "../drafts/roleFromJob.ts"
import { failureLineOf, type NewKivetFailure } from "../hire/newKivetFailure.ts"
import { useNewKivetCopy } from "../useNewKivetCopy.ts"
import { BLANK_SELECTOR, focusAtEnd, focusBlankAfter } from "./Blank.ts"
import { START_ATTRIBUTE } from "./focusChonkFormStart.ts"
import { SentenceBlank } from "./SentenceBlank.tsx"
import { useFormParts, type ChonkFormMode, type Extra } from "./useFormParts.ts"

export interface ChonkFormProps {
  /** On a card of the deck, or by itself in a dialog. */
  readonly presentation: "page" | "dialog"
  /** Only one form of a deck is. */
  readonly isActive: boolean
  readonly mode: ChonkFormMode
  readonly failure: NewKivetFailure | null
  readonly maxKivets: number | null
  readonly isHiring: boolean
  /** The chief takes its time to begin. */
  readonly isStartingOska: boolean
  readonly chiefName: string
  readonly onHire: () => void
  readonly onBack?: (() => void) | undefined
}

/** What a bot is to do, as a sentence with blanks. */
export function ChonkForm({
  presentation,
  isActive,
  mode,
  failure,
  maxKivets,
  isHiring,
  isStartingOska,
  chiefName,
  onHire,
  onBack
}: ChonkFormProps) {
  const t = useTranslations("Bots.new_bot")
  // In a deck several forms stand in the document at once, so the ids of their headings need a
  // prefix of their own.
  const formId = useId()
  const form = useRef<HTMLFormElement>(null)
  const { draft } = mode
  const [opened, setOpened] = useState<ReadonlySet<Extra>>(new Set())
  // What is written stays in sight.
  const extras = new Set(opened)
  // Worked out on each render, so a stored draft that comes back with a cadence shows it without a
  // click.
  if (draft.updateCadence !== "") extras.add("updates")
  if (mode.kind === "scratch" && mode.draft.role !== "") extras.add("details")
  // Set at the first submit and not taken back while the form is mounted.
  const [isTried, setTried] = useState(false)
  const { parts, errors } = useFormParts(mode, extras, {
    formId,
    takenName: failure?.kind === "name_taken" ? failure.name : null,
    isTried
  })
  const copy = useNewKivetCopy()
  const way = mode.kind === "template" ? "hire" : "create"
  const failureLine = failureLineOf(failure, maxKivets, chiefName, way, copy)
  // Just spaces count as no name, and the button then goes without one.
  const name = draft.name.trim()

  const open = (extra: Extra): void => {
    // The blank must be in the document before the lookup below, and an ordinary state update
    // would not have drawn it yet.
    flushSync(() => {
      setOpened((last) => new Set([...last, extra]))
      if (extra === "details" && mode.kind === "scratch" && mode.draft.role === "") {
        // Only an empty role gets this start, so nothing written is replaced. From "water the
        // plants. Report daily." it becomes "Water the plants".
        mode.onDraftChange({ ...mode.draft, role: roleFromJob(mode.draft.assignment) })
      }
    })
    const blank = form.current?.querySelector<HTMLElement>(`[data-blank=${extra}]`)
    if (blank) focusAtEnd(blank)
  }
  const onSubmit = (event: SubmitEvent): void => {
    event.preventDefault()
    // Ctrl+Enter gets here without the button, so the button's loading state alone would not hold
    // back a second hire.
    if (isHiring) return
    // Draws the `aria-invalid` marks first, as the search below reads them from the document.
    flushSync(() => setTried(true))
    const wrong = form.current?.querySelector<HTMLElement>(`${BLANK_SELECTOR}[aria-invalid=true]`)
    // A taken name may have become free, and only the service knows.
    if (wrong && failure?.kind !== "name_taken") focusAtEnd(wrong)
    else onHire()
  }
  const onKeyDown = (event: KeyboardEvent): void => {
    const blank = event.target as Element
    if (event.key !== "Enter" || !blank.matches(BLANK_SELECTOR)) return
    // It ends a word of an input method.
    if (event.nativeEvent.isComposing || event.keyCode === 229) return
    // In a blank of one line Shift+Enter counts as plain Enter and moves on.
    if (event.shiftKey && blank.ariaMultiLine === "true") return
    // Keeps the line break out. From the last blank there is no next one, and plain Enter then
    // does nothing.
    event.preventDefault()
    // Fires the submit event, so the checks of `onSubmit` run as they do for the button.
    if (event.metaKey || event.ctrlKey) form.current!.requestSubmit()
    else focusBlankAfter(form.current!, blank)
  }
  const look = lookOf(mode)
  // A template brings its role along, so it has no details to ask for.
  const possible: readonly Extra[] = mode.kind === "scratch" ? ["details", "updates"] : ["updates"]
  const isCard = presentation === "page"
  const face = isHiring ? "working" : "idle"
  const drawStill = (moves: boolean) => (
    <KivetAvatar
      botId={draft.faceKey}
      name=""
      size="header"
      state={face}
      look={look}
      isStill={!moves}
    />
  )
  return (
    <form
      ref={form}
      noValidate
      tabIndex={-1}
      inert={!isActive}
      aria-labelledby={`${formId}title`}
      {...{ [START_ATTRIBUTE]: mode.kind === "template" ? mode.focus : "name" }}
      onSubmit={onSubmit}
      onKeyDown={onKeyDown}
      style={chonkPlateStyle(look.way)}
      className="flex min-w-0 flex-col outline-none"
    >
      <SivoFlex
        alignItems="center"
        gap={4}
        className={isCard ? "rounded-t-card-md bg-(--chonk-50) px-6 py-5" : "pb-4"}
      >
        {/* Of a deck of cards only the one on top lives. */}
        {isActive ? (
          <AvatarPortrait look={look} state={face} renderStill={drawStill} />
        ) : (
          drawStill(true)
        )}
        <SivoTypographyH3 id={`${formId}title`} size="lg" className="min-w-0">
          {mode.kind === "template" ? mode.template.title : t("own_words")}
        </SivoTypographyH3>
      </SivoFlex>
      <div className={isCard ? "flex flex-col gap-4 px-6 pt-4 pb-5" : "flex flex-col gap-4"}>
        <p className="text-read-md leading-8 text-default">
          {parts.map((part) =>
            typeof part === "string" ? part : <SentenceBlank key={part.blankId} blank={part} />
          )}
        </p>
        {errors.length > 0 && (
          <ul className="flex flex-col gap-1 text-ui-sm text-danger">
            {errors.map(({ id, text }) => (
              <li key={id} id={id}>
                {text}
              </li>
            ))}
          </ul>
        )}
        <SivoFlex
          gap={1}
          wrap="wrap"
          className={cn("-ms-2 empty:hidden", !isActive && "invisible")}
        >
          {possible
            .filter((extra) => !extras.has(extra))
            .map((extra) => (
              <SivoButton
                key={extra}
                variant="ghost"
                size="xs"
                icon={IconPlus}
                onClick={() => open(extra)}
              >
                {t(`extra.${extra}`)}
              </SivoButton>
            ))}
        </SivoFlex>
        <div role="status" className="empty:hidden">
          {failureLine !== null && (
            <SivoTypographyP size="sm" variant="destructive">
              {failureLine}
            </SivoTypographyP>
          )}
          {isStartingOska && (
            <SivoTypographyP size="sm" variant="muted">
              {t("starting_chief", { chief: chiefName })}
            </SivoTypographyP>
          )}
        </div>
        <SivoFlex
          gap={2}
          justifyContent="end"
          wrap="wrap"
          className={isActive ? undefined : "invisible"}
        >
          {onBack && (
            <SivoButton variant="secondary" onClick={onBack}>
              {t("back")}
            </SivoButton>
          )}
          <SivoButton type="submit" isLoading={isHiring}>
            {name === "" ? t("take_on") : t("take_on_name", { name })}
          </SivoButton>
        </SivoFlex>
      </div>
    </form>
  )
}

/**
 * A free description gets its face from its key and not from its words, so the face stays the same
 * while somebody types.
 */
const lookOf = (mode: ChonkFormMode): KivetLook =>
  mode.kind === "template" ? mode.template.look : kivetAvatarLook(mode.draft.faceKey)
