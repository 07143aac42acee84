import type { ReactNode } from "react"
import { getItemText } from "../../text/getItemText.ts"

interface TagText {
  readonly title?: ReactNode
  readonly value?: ReactNode
}

/** The name of the button that copies a tag. */
export function getHeaderContextTagCopyAriaLabel({
  copyAriaLabel,
  copyText,
  ...text
}: TagText & {
  readonly copyAriaLabel?: string | undefined
  readonly copyText: string
}): string {
  return copyAriaLabel || `Copy ${visibleTextOf(text) || copyText}`
}

/** The name of a tag that is a link, where its own text does not say enough. */
export function getHeaderContextTagClickableAriaLabel({
  linkAriaLabel,
  target,
  ...text
}: TagText & {
  readonly linkAriaLabel?: string | undefined
  readonly target?: string | undefined
}): string | undefined {
  if (linkAriaLabel) return linkAriaLabel
  const visibleText = visibleTextOf(text)
  return target === "_blank" && visibleText ? `Open ${visibleText} in a new tab` : undefined
}

function visibleTextOf({ title, value }: TagText): string {
  return [getItemText(title), getItemText(value)].filter(Boolean).join(" ")
}
