import { useRef, useState } from "react"
import { maxProjectNameLength } from "#shared/records/projects/limits.ts"
import { cn, SivoInput } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export interface ProjectNameFieldProps {
  readonly name: string
  /** Whether leaving it by key gives the name that was there, too. */
  readonly canStay?: boolean
  /** With null when the name stays. By key, the focus has nowhere to go yet. */
  readonly onClose: (name: string | null, isByKey: boolean) => void
  readonly className?: string
}

/** Takes the place of a project's name while the user gives it another one. */
export function ProjectNameField({
  name,
  canStay = false,
  onClose,
  className
}: ProjectNameFieldProps) {
  const t = useTranslations("Projects")
  const [value, setValue] = useState(name)
  const isDone = useRef(false)
  const close = (isKept: boolean, isByKey: boolean): void => {
    // Leaving by key takes the focus away, which would close it again.
    if (isDone.current) return
    isDone.current = true
    const next = value.trim()
    onClose(isKept && next && (canStay || next !== name) ? next : null, isByKey)
  }
  return (
    <SivoInput
      dir="auto"
      ref={focusAll}
      size="sm"
      aria-label={t("name")}
      value={value}
      maxLength={maxProjectNameLength}
      onChange={({ target }) => setValue(target.value)}
      onBlur={() => close(true, false)}
      onKeyDown={(event) => {
        // A row of the sidebar has keys of its own.
        event.stopPropagation()
        const { key, nativeEvent } = event
        if (nativeEvent.isComposing || (key !== "Enter" && key !== "Escape")) return
        event.preventDefault()
        close(key === "Enter", true)
      }}
      className={cn("w-full", className)}
    />
  )
}

/** Whoever types at once writes a new name; an arrow key goes on with the old one. */
function focusAll(input: HTMLInputElement | null): void {
  input?.focus()
  input?.select()
}
