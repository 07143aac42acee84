/*
 * Shows a text as a field that looks like plain text until it is pointed at or focused. The caller
 * owns the value and gets each change as a single line, and Enter leaves the field instead of
 * breaking the line.
 */
import { useId, type KeyboardEvent } from "react"
import { cn } from "../../kit/cn.ts"
import { HeaderFieldError } from "./HeaderFieldError.tsx"

/** A title or description that people write over where it stands. */
export interface EditableTextProps {
  readonly value: string
  readonly onValueChange: (value: string) => void
  /** The name of the field. */
  readonly label: string
  readonly placeholder?: string | undefined
  readonly maxLength?: number | undefined
  readonly error?: string | undefined
  readonly onBlur?: (() => void) | undefined
}

/**
 * Line breaks, which can still come in by pasting, become one space together with the blanks
 * around them: "Milk \n  and bread" turns into "Milk and bread".
 */
export function EditableText({
  value,
  onValueChange,
  label,
  error,
  className,
  ...fieldProps
}: EditableTextProps & { readonly className: string }) {
  const errorId = useId()
  return (
    <div>
      <textarea
        {...fieldProps}
        rows={1}
        aria-label={label}
        aria-invalid={error !== undefined}
        aria-describedby={error && errorId}
        value={value}
        onChange={(event) => onValueChange(event.target.value.replaceAll(/\s*\n\s*/g, " "))}
        onKeyDown={leaveOnEnter}
        className={cn(
          // The text stays on its edge; the field around it hangs outside.
          "-mx-2 -my-1 block field-sizing-content w-[calc(100%+16px)] resize-none rounded-control bg-transparent px-2 py-1",
          "transition-colors hover:bg-state-hover focus:bg-card",
          className
        )}
      />
      <div id={errorId}>
        <HeaderFieldError error={error} />
      </div>
    </div>
  )
}

function leaveOnEnter(event: KeyboardEvent<HTMLTextAreaElement>): void {
  // While a word is being composed, Enter belongs to the input method and must not end the
  // editing.
  if (event.key !== "Enter" || event.nativeEvent.isComposing) return
  event.preventDefault()
  // Leaving the field also runs the caller's `onBlur`.
  event.currentTarget.blur()
}
