/*
 * Draws the search field above a list. The caller holds the text: each change goes out through the
 * callback and returns as the value, so the field shows nothing that the caller has not taken
 * over.
 */
import { useEffect, useRef } from "react"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { makeKeyboardNavigationHandler } from "../keys/makeKeyboardNavigationHandler.ts"
import { walkKeys } from "../keys/walkKeys.ts"

export interface ChatInputListSearchProps {
  readonly search: string
  readonly onSearch: (search: string) => void
  readonly placeholder?: string | undefined
  /** False where the list is only looked at, while the focus is still on what has opened it. */
  readonly hasAutoFocus?: boolean | undefined
}

export function ChatInputListSearch({
  search,
  onSearch,
  placeholder,
  hasAutoFocus = true
}: ChatInputListSearchProps) {
  const t = useTranslations("Chat.chat_input.list.search")
  const field = useRef<HTMLInputElement>(null)
  // Runs after mounting and again if hasAutoFocus turns true later. Turning false doesn't take the
  // focus away. The browser is kept from scrolling the field into view.
  useEffect(() => {
    if (hasAutoFocus) field.current?.focus({ preventScroll: true })
  }, [hasAutoFocus])
  // Serves as the accessible name too, as the field has no visible label.
  const label = placeholder ?? t("placeholder")
  return (
    <input
      ref={field}
      dir="auto"
      value={search}
      placeholder={label}
      aria-label={label}
      onChange={(event) => onSearch(event.target.value)}
      onKeyDown={onKeyDown}
      className="h-9 w-full shrink-0 border-b border-default bg-transparent px-3 text-ui-sm outline-none placeholder:text-subtle"
    />
  )
}

const onKeyDown = makeKeyboardNavigationHandler(walkKeys)
