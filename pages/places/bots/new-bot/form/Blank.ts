/** A gap in a sentence, for people to fill in. */
export interface Blank {
  readonly blankId: string
  readonly label: string
  readonly value: string
  readonly placeholder: string
  /** In characters. */
  readonly maxLength: number
  readonly isRequired: boolean
  /** It may have lines of its own. */
  readonly isLong: boolean
  /** Of the text that says what is wrong with it. */
  readonly errorId: string | null
  readonly onChange: (value: string) => void
}

/** A sentence as it stands in a form. */
export type FormPart = string | Blank

/** Finds them in their order. */
export const BLANK_SELECTOR = "[data-blank]"
export const NAME_BLANK = "name"

/** What people wrote may end in a stop of its own. */
export const stopAfter = (value: string): string => (/[.!?…。！？؟]\s*$/u.test(value) ? "" : ".")

export function focusAtEnd(blank: HTMLElement): void {
  blank.focus()
  const selection = getSelection()
  selection?.selectAllChildren(blank)
  selection?.collapseToEnd()
}

/** Whether there was one. */
export function focusBlankAfter(form: Element, blank: Element): boolean {
  const blanks = [...form.querySelectorAll<HTMLElement>(BLANK_SELECTOR)]
  const next = blanks[blanks.indexOf(blank as HTMLElement) + 1]
  if (next) focusAtEnd(next)
  return next !== undefined
}
