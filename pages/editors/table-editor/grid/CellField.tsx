import { useLayoutEffect, useRef, useState, type KeyboardEvent } from "react"
import { isComposing } from "../../rich-text/index.ts"

export interface CellFieldProps {
  readonly text: string
  readonly label: string
  /** Each change: nobody has to end a cell to keep it. */
  readonly onWrite: (text: string) => void
  /** Goes on by so many rows and columns. */
  readonly onClose: (rowSteps: number, columnSteps: number) => void
  readonly onCancel: () => void
  /** Somebody goes on elsewhere, and takes the focus along. */
  readonly onLeave: () => void
}

/** Lies over a cell, and grows with what is written. */
export function CellField({ text, label, onWrite, onClose, onCancel, onLeave }: CellFieldProps) {
  const [value, setValue] = useState(text)
  const field = useRef<HTMLTextAreaElement>(null)
  useLayoutEffect(() => {
    const { current } = field
    current?.focus()
    current?.setSelectionRange(current.value.length, current.value.length)
  }, [])
  const pressKey = (event: KeyboardEvent) => {
    const { key, shiftKey, altKey } = event
    if (isComposing(event.nativeEvent)) return
    if (key === "Escape") onCancel()
    else if (key === "Enter" && !shiftKey && !altKey) onClose(1, 0)
    else if (key === "Tab") onClose(0, shiftKey ? -1 : 1)
    else return
    event.preventDefault()
    event.stopPropagation()
  }
  return (
    <textarea
      ref={field}
      aria-label={label}
      dir="auto"
      rows={1}
      value={value}
      onChange={({ target }) => {
        setValue(target.value)
        onWrite(target.value)
      }}
      onKeyDown={pressKey}
      onBlur={({ relatedTarget }) => {
        if (relatedTarget) onLeave()
        // Another window does not take it away.
        else onClose(0, 0)
      }}
      className="absolute start-0 top-0 z-1 block field-sizing-content min-h-full max-w-96 min-w-full resize-none bg-default px-2 py-1 text-ui-sm outline-2 -outline-offset-2 outline-(--border-focus)"
    />
  )
}
