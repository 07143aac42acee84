/*
 * Shows a form for writing one comment, either as a card that quotes the passage or as a single
 * line. Both exported forms end in DraftForm, which holds the text, the focus and the keys. Its
 * text is handed out trimmed, and not at all while it is blank. A draft is given up with Escape,
 * with the card's cancel button, or by a press on a passive part of the page while its text is
 * unchanged.
 */
import { useEffect, useEffectEvent, useRef, useState, type KeyboardEvent } from "react"
import {
  cn,
  IconArrowUp,
  IconPlus,
  SivoButton,
  SivoTextarea
} from "../../../base/design-system/index.ts"
import { isComposing } from "../../../editors/rich-text/index.ts"
import { AnnotationSelectedText } from "./AnnotationSelectedText.tsx"
import { isNonInteractiveTarget } from "./isNonInteractiveTarget.ts"
import {
  useTextAnnotationTranslations,
  type TextAnnotationTranslations
} from "./useTextAnnotationTranslations.ts"

export interface SimplifiedAnnotationDraftFormProps {
  /** Never blank. */
  readonly onSubmit: (comment: string) => void
  /**
   * Called to give up the draft. The form doesn't hide itself, so the owner has to take it away.
   */
  readonly onCancel: () => void
  /** Where a comment can also go at once, without the next message. */
  readonly onSend?: (comment: string) => void
  /** A comment that is changed begins with what it says. */
  readonly initialComment?: string
  /** In place of the page's own texts. */
  readonly translations?: TextAnnotationTranslations
}

export interface AnnotationDraftFormProps extends SimplifiedAnnotationDraftFormProps {
  /** What the comment will be about. */
  readonly selectedText: string
}

/** In which a comment on a passage is written. */
export function AnnotationDraftForm(props: AnnotationDraftFormProps) {
  const { translations, ...form } = props
  return translations ? <DraftForm {...form} t={translations} /> : <DraftFormWithTexts {...form} />
}

/** The same on one line, where the passage can be seen beside it. */
export function SimplifiedAnnotationDraftForm(props: SimplifiedAnnotationDraftFormProps) {
  const { translations, ...form } = props
  return translations ? <DraftForm {...form} t={translations} /> : <DraftFormWithTexts {...form} />
}

type DraftFormProps = Omit<SimplifiedAnnotationDraftFormProps, "translations"> & {
  /**
   * Left out, it selects the one-line layout.
   */
  readonly selectedText?: string
}

/**
 * A component of its own, so that the hook is not called under a condition when translations are
 * given.
 */
function DraftFormWithTexts(form: DraftFormProps) {
  return <DraftForm {...form} t={useTextAnnotationTranslations()} />
}

function DraftForm({
  selectedText,
  onSubmit,
  onCancel,
  onSend,
  initialComment = "",
  t
}: DraftFormProps & { readonly t: TextAnnotationTranslations }) {
  const [comment, setComment] = useState(initialComment)
  const form = useRef<HTMLFormElement>(null)
  const field = useRef<HTMLTextAreaElement>(null)
  const isBlank = comment.trim() === ""
  // The add button is disabled for a blank text, but Enter in the field gets here too, so it is
  // checked again.
  const submit = () => {
    if (!isBlank) onSubmit(comment.trim())
  }
  // An effect event sees the comment of the latest render, so the listener on the document need
  // not be set anew after each key.
  const leave = useEffectEvent((event: PointerEvent) => {
    const isOutside = !form.current?.contains(event.target as Node)
    // Nothing that was written is lost by a press beside it.
    const isUntouched = comment.trim() === initialComment
    // With an initial comment of "why", a draft of "why " is given up by such a press, while "why
    // not" stays open.
    if (isOutside && isUntouched && isNonInteractiveTarget(event.target)) onCancel()
  })
  useEffect(() => {
    field.current?.focus()
    // Puts the caret behind the existing text, so that a changed comment is continued and not
    // written in front of.
    field.current?.setSelectionRange(initialComment.length, initialComment.length)
    const listen = (event: PointerEvent) => leave(event)
    document.addEventListener("pointerdown", listen)
    return () => document.removeEventListener("pointerdown", listen)
  }, [initialComment])
  const send = () => {
    if (!isBlank) onSend?.(comment.trim())
  }
  const handleKeyDown = (event: KeyboardEvent) => {
    // Shift+Enter makes a new line, and an Enter while an input method is composing belongs to
    // that method. Neither ends the draft.
    const isDone = event.key === "Enter" && !event.shiftKey && !isComposing(event.nativeEvent)
    if (event.key !== "Escape" && !isDone) return
    event.preventDefault()
    // Keeps the key from React handlers further out, which could otherwise act on the same Escape
    // or Enter.
    event.stopPropagation()
    // What is left after Escape is Enter. With Ctrl or Cmd it sends at once if onSend is given;
    // without onSend the same keys add the comment like a plain Enter.
    if (!isDone) onCancel()
    else if (onSend && (event.ctrlKey || event.metaKey)) send()
    else submit()
  }
  // Compared with undefined, so that an empty passage still gets the card and not the single line.
  const isSimple = selectedText === undefined
  const input = (
    <SivoTextarea
      ref={field}
      rows={isSimple ? 1 : 3}
      aria-label={t("comment")}
      placeholder={t("placeholder")}
      value={comment}
      onChange={({ target }) => setComment(target.value)}
      onKeyDown={handleKeyDown}
      className="min-w-0 flex-1"
    />
  )
  return (
    <form
      ref={form}
      aria-label={t("comment")}
      onSubmit={(event) => {
        // The browser would otherwise submit the form itself and load a page. React events also
        // bubble through portals, so stopping this one keeps it from submit handlers around the
        // form.
        event.preventDefault()
        event.stopPropagation()
        submit()
      }}
      className={cn(
        "grid max-w-full gap-2 rounded-card-md bg-overlay p-3 shadow-menu ring-1 ring-darker",
        onSend ? "w-94" : "w-80"
      )}
    >
      {isSimple ? (
        <div className="flex items-end gap-1.5">
          {input}
          <SivoButton
            type="submit"
            mode="icon-only"
            variant={onSend ? "secondary" : "primary"}
            icon={onSend ? IconPlus : IconArrowUp}
            aria-label={t("add")}
            isDisabled={isBlank}
          />
          {onSend && (
            <SivoButton
              mode="icon-only"
              icon={IconArrowUp}
              aria-label={t("send")}
              isDisabled={isBlank}
              onClick={send}
            />
          )}
        </div>
      ) : (
        <>
          <AnnotationSelectedText selectedText={selectedText} />
          {input}
          <div className="flex flex-wrap justify-end gap-2">
            <SivoButton variant="ghost" onClick={onCancel}>
              {t("cancel")}
            </SivoButton>
            <SivoButton type="submit" isDisabled={isBlank}>
              {t("add")}
            </SivoButton>
          </div>
        </>
      )}
    </form>
  )
}
