/*
 * Lets somebody set a font size by typing it, stepping with the arrow keys or clicking one in a
 * popover list. Typed text is kept apart from the size in the props and is read only on Enter, on
 * blur or on a press elsewhere. All ways end in one function that reports a size only if it is a
 * new one. Leaving by Enter, Escape or a click in the list clears the typed text first and then
 * gives the focus back to the slide.
 */
import { type KeyboardEvent, useRef, useState } from "react"
import { flushSync } from "react-dom"
import {
  cn,
  IconCheck,
  SivoInput,
  SivoPopover,
  SivoPopoverAnchor,
  SivoPopoverContent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { focusSlide, textTools } from "../text/textTools.ts"
import { centerInMenu } from "./centerInMenu.ts"
import { FONT_SIZES, readFontSize, steppedSize } from "./fontSizes.ts"
import { usePressElsewhere } from "./usePressElsewhere.ts"

interface FontSizeFieldProps {
  /** In points. Null where texts differ, or there is none. */
  readonly fontSize: number | null
  readonly isDisabled?: boolean
  readonly onChange: (fontSize: number) => unknown
  readonly className?: string
}

/** A size to type, to step through or to choose. */
export function FontSizeField({
  fontSize,
  isDisabled = false,
  onChange,
  className
}: FontSizeFieldProps) {
  const t = useTranslations("SlideMenus")
  // Null means that nothing is typed, and the field shows the size from the props, rounded to a
  // tenth: 10.46 reads 10.5. An empty string is typed text too, so the field can be emptied.
  const [typed, setTyped] = useState<string | null>(null)
  const [isOpen, setIsOpen] = useState(false)
  const input = useRef<HTMLInputElement>(null)
  const list = useRef<HTMLDivElement>(null)

  const close = (): void => {
    setTyped(null)
    setIsOpen(false)
  }
  /** The field hears at once that the focus goes, and must find nothing typed by then. */
  const leave = (): void => {
    flushSync(close)
    focusSlide()
  }
  // Null stands for no size to apply. It and the current size both end here without a call.
  const apply = (size: number | null): void => {
    if (size !== null && size !== fontSize) onChange(size)
  }
  const applyTyped = (): void => {
    apply(typed === null ? null : readFontSize(typed))
    close()
  }
  usePressElsewhere(typed !== null, [input, list], applyTyped)

  const pressKey = (event: KeyboardEvent): void => {
    // Shortcuts pass through untouched, so whoever listens further up still gets them.
    if (event.ctrlKey || event.metaKey || event.altKey) return
    switch (event.key) {
      case "Enter":
        applyTyped()
        // Applying has only queued the reset of the typed text. This flushes it before the focus
        // moves, or the blur would apply the same text again.
        leave()
        break
      case "Escape":
        leave()
        break
      case "ArrowUp":
      case "ArrowDown":
        // Steps start from the size in the props, not from typed text: with 18 set and 4 typed, an
        // arrow steps from 18. Where texts differ there is nothing to step from.
        setTyped(null)
        if (fontSize !== null) apply(steppedSize(fontSize, event.key === "ArrowUp" ? 1 : -1))
        break
      // Leaves the switch for preventDefault below, so a space never gets into the text.
      case " ":
        break
      default:
        // Returns before preventDefault, so digits, Backspace and Tab keep their usual effect.
        return
    }
    event.preventDefault()
    event.stopPropagation()
  }
  return (
    <SivoPopover open={isOpen} onOpenChange={setIsOpen}>
      <SivoPopoverAnchor asChild>
        <SivoInput
          ref={input}
          role="combobox"
          aria-expanded={isOpen}
          aria-label={t("font_size")}
          title={t("font_size")}
          inputMode="decimal"
          className={cn("w-13 tabular-nums", className)}
          isDisabled={isDisabled}
          value={typed ?? (fontSize === null ? "" : String(Math.round(fontSize * 10) / 10))}
          onChange={({ currentTarget }) => setTyped(currentTarget.value)}
          // The toolbar keeps the focus where it was otherwise.
          onMouseDown={(event) => event.stopPropagation()}
          onFocus={({ currentTarget }) => currentTarget.select()}
          onClick={() => setIsOpen(true)}
          onBlur={({ relatedTarget }) => {
            // Focus that moves into the list has not left the field. A relatedTarget of null, or a
            // list that is not open, counts as leaving.
            if (!list.current?.contains(relatedTarget)) applyTyped()
          }}
          onKeyDown={pressKey}
        />
      </SivoPopoverAnchor>
      <SivoPopoverContent
        ref={list}
        {...textTools}
        data-presentation-menu-list=""
        role="listbox"
        aria-label={t("font_size")}
        className="max-h-64 w-22 p-1"
        onOpenAutoFocus={(event) => event.preventDefault()}
        onCloseAutoFocus={(event) => event.preventDefault()}
        onInteractOutside={(event) => {
          // The input is only the anchor, so a press on it counts as outside the popover and would
          // close the list.
          if (input.current?.contains(event.target as Node)) event.preventDefault()
        }}
      >
        {FONT_SIZES.map((size) => (
          <button
            key={size}
            ref={size === fontSize ? centerInMenu : undefined}
            type="button"
            role="option"
            aria-selected={size === fontSize}
            // By keys one types the size, or steps to it.
            tabIndex={-1}
            className="flex h-7 w-full items-center gap-2 rounded-control px-2 tabular-nums hover:bg-state-hover"
            onMouseDown={(event) => event.preventDefault()}
            onClick={() => {
              // Typed text is ignored here and then dropped by leave: with 4 typed, a click on 40
              // reports 40 alone.
              apply(size)
              leave()
            }}
          >
            <span className="w-4">{size === fontSize && <IconCheck size={16} />}</span>
            {size}
          </button>
        ))}
      </SivoPopoverContent>
    </SivoPopover>
  )
}
