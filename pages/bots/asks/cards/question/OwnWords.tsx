/*
 * Switches between a row that invites to write and a text field that grows with its content. The
 * caller owns both the text and whether the field is open. Enter reports that the writing is done,
 * while Shift+Enter stays a line break.
 */
import { IconPencil, SivoButton, SivoTextarea } from "../../../../base/design-system/index.ts"
import { useAskTexts } from "../../words/useAskTexts.ts"

export interface OwnWordsProps {
  readonly isOpen: boolean
  readonly text: string
  readonly label: string
  readonly isBusy: boolean
  readonly onOpen: () => void
  readonly onChange: (text: string) => void
  /** Enter. */
  readonly onDone: () => void
}

/** Takes an answer that nobody has thought of. */
export const OwnWords = ({
  isOpen,
  text,
  label,
  isBusy,
  onOpen,
  onChange,
  onDone
}: OwnWordsProps) =>
  isOpen ? (
    <SivoTextarea
      rows={1}
      value={text}
      dir="auto"
      aria-label={label}
      placeholder={label}
      readOnly={isBusy}
      onChange={({ target }) => onChange(target.value)}
      onKeyDown={(event) => {
        // While an input method is composing, Enter confirms the characters and must not finish
        // the answer.
        if (event.key !== "Enter" || event.shiftKey || event.nativeEvent.isComposing) return
        event.preventDefault()
        // A held Enter fires again and again. The repeats are swallowed too, but only the first
        // press counts as done.
        if (!event.repeat) onDone()
      }}
      className="field-sizing-content max-h-60"
    />
  ) : (
    <WriteRow text={text} isDisabled={isBusy} onClick={onOpen} />
  )

interface WriteRowProps {
  /** What was written so far. */
  readonly text: string
  readonly isDisabled: boolean
  readonly onClick: () => void
}

/**
 * Shows the trimmed text if there is some. Text of nothing but spaces falls back to the
 * invitation.
 */
function WriteRow({ text, isDisabled, onClick }: WriteRowProps) {
  const t = useAskTexts()
  return (
    <SivoButton
      variant="ghost"
      isDisabled={isDisabled}
      onClick={onClick}
      data-testid="oska-inbox-write-answer"
      className="-mx-2 min-w-0 justify-start px-2 text-muted"
    >
      <IconPencil size={16} aria-hidden className="shrink-0" />
      <bdi className="truncate">{text.trim() || t("card.write_answer")}</bdi>
    </SivoButton>
  )
}
