/*
 * Joins a `TitleEditor`, which holds the text and the selection, to a React field with a list of
 * matching emojis. The editor's state is read as an external store; from it each render derives
 * the trigger before the caret, the matches and the highlighted one. Keys go from the editor to
 * `pressKey`, which serves an open list first and then the owner. React state holds only what the
 * document cannot tell: the focus, the dismissed trigger and the option pointed at.
 */
import { useLayoutEffect, useRef, useState, useSyncExternalStore } from "react"
import type { CustomEmojiCatalog } from "#shared/records/custom-emoji/index.ts"
import {
  cn,
  SivoPopover,
  SivoPopoverAnchor,
  SivoPopoverContent
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import {
  CustomEmojiOptions,
  findCustomEmojis,
  neighbour
} from "../../../../editors/rich-text/index.ts"
import { DrawnNodes } from "../../editor/DrawnNodes.tsx"
import { getScrollParent } from "./getScrollParent.ts"
import { TitleEditor } from "./TitleEditor.ts"
import "../../chips/editor.css"
import { findCustomEmojiTitleTrigger, type TitleTrigger } from "./titleTrigger.ts"

export interface CustomEmojiTitleInputProps {
  /** With emojis as shortcodes, as everywhere outside of this field. */
  readonly value: string
  readonly onChange: (value: string) => void
  readonly label: string
  readonly catalog: CustomEmojiCatalog
  readonly maxLength?: number
  /** Takes the focus with the whole title selected. */
  readonly hasAutoFocus?: boolean
  /** Keys that no open list took, such as Enter to keep the title. True: the key is used up. */
  readonly onKeyDown?: (event: KeyboardEvent) => boolean
  readonly onBlur?: () => void
  readonly className?: string
}

/** A field for one line in which the emojis of the workspace show as pictures. */
export function CustomEmojiTitleInput({
  hasAutoFocus = false,
  onKeyDown,
  onBlur,
  className,
  ...field
}: CustomEmojiTitleInputProps) {
  const t = useTranslations("Chat.editor")
  const [isFocused, setIsFocused] = useState(false)
  const [dismissed, setDismissed] = useState<TitleTrigger | null>(null)
  const [pointedAt, setPointedAt] = useState<string>()
  const [place, setPlace] = useState<HTMLDivElement | null>(null)
  const list = useRef<HTMLDivElement>(null)

  // Uses `trigger`, `highlighted` and `choose`, which are declared further down. That works
  // because it runs on a key press, after the render has finished.
  const pressKey = (event: KeyboardEvent): boolean => {
    if (trigger && highlighted !== undefined) {
      if (event.key === "ArrowDown") setPointedAt(neighbour(shortcodes, highlighted, "next"))
      else if (event.key === "ArrowUp") setPointedAt(neighbour(shortcodes, highlighted, "previous"))
      else if (event.key === "Enter" || event.key === "Tab") choose(highlighted)
      else if (event.key === "Escape") setDismissed(trigger)
      else return onKeyDown?.(event) ?? false
      return true
    }
    return onKeyDown?.(event) ?? false
  }
  const options = { ...field, onKeyDown: pressKey }
  // Made once and kept for the life of the field. Later props reach it through `setOptions`, so
  // `hasAutoFocus` decides on the selection only at the start.
  const [editor] = useState(() => new TitleEditor(options, hasAutoFocus))
  const state = useSyncExternalStore(editor.subscribe, () => editor.state)

  const found = isFocused ? findCustomEmojiTitleTrigger(state) : null
  // A dismissal holds for one start and query. After Escape at `:bo` the list stays away, but
  // typing `a` makes the query `boa` and it is offered again. Without any trigger both sides are
  // undefined or differ, and the result is null either way.
  const isDismissed = found?.start === dismissed?.start && found?.query === dismissed?.query
  const trigger = isDismissed ? null : found
  const shortcodes = trigger ? findCustomEmojis(field.catalog, trigger.query) : []
  const highlighted =
    pointedAt !== undefined && shortcodes.includes(pointedAt) ? pointedAt : shortcodes[0]

  const choose = (shortcode: string) => {
    if (!trigger) return
    // What does not fit is not offered again.
    setDismissed(editor.chooseEmoji(trigger, shortcode) ? null : trigger)
    setPointedAt(undefined)
    // A click may have moved the focus into the list, so it is put back into the field.
    editor.view?.focus()
  }

  // Has no dependency list on purpose: `pressKey` closes over the values of its render, and the
  // editor needs the newest one. It stands before the mounting effect, so a new view starts with
  // current options.
  useLayoutEffect(() => editor.setOptions(options))
  useLayoutEffect(() => {
    // The element is state and not a ref, so that its arrival causes a render and this effect runs
    // with it.
    if (!place) return undefined
    const unmount = editor.mount(place)
    if (hasAutoFocus) editor.view?.focus()
    return unmount
  }, [editor, place, hasAutoFocus])

  // Measured whenever the popover asks, so the list follows a field that has moved.
  const anchor = {
    getBoundingClientRect: () => place?.getBoundingClientRect() ?? new DOMRect()
  }
  return (
    <>
      <div
        ref={setPlace}
        className={cn("title-editor min-w-0 outline-none", className)}
        onFocus={() => setIsFocused(true)}
        onBlur={(event) => {
          // Focus that goes into the list does not count as leaving. Otherwise the list would
          // vanish before a click could choose from it, and the owner would hear a blur.
          if (list.current?.contains(event.relatedTarget)) return
          setIsFocused(false)
          setDismissed(null)
          setPointedAt(undefined)
          onBlur?.()
        }}
      />
      <DrawnNodes views={editor.inlineViews} />
      <SivoPopover open={shortcodes.length > 0}>
        <SivoPopoverAnchor virtualRef={{ current: anchor }} />
        <SivoPopoverContent
          ref={list}
          role="listbox"
          aria-label={t("emojis")}
          collisionBoundary={getScrollParent(place)}
          className="w-56 p-1"
          onOpenAutoFocus={(event) => event.preventDefault()}
          onCloseAutoFocus={(event) => event.preventDefault()}
        >
          <CustomEmojiOptions
            shortcodes={shortcodes}
            highlighted={highlighted}
            onHighlight={setPointedAt}
            onChoose={choose}
          />
        </SivoPopoverContent>
      </SivoPopover>
    </>
  )
}
