import { useEffect, useId, useRef, type KeyboardEvent } from "react"
import { SivoInput, SivoTypographyP } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import type { PendingTreeEntry } from "../paths/pendingEntry.ts"

export interface PendingEntryFieldProps {
  readonly pendingEntry: PendingTreeEntry
  readonly onChange: (value: string) => void
  /** Also called when the user goes on elsewhere. */
  readonly onApply: (isByKey: boolean) => void
  readonly onCancel: () => void
}

/** Takes the place of a row while its name is typed. */
export function PendingEntryField({
  pendingEntry: { entryType, mode, value, error },
  onChange,
  onApply,
  onCancel
}: PendingEntryFieldProps) {
  const t = useTranslations("DirectoryEditor")
  const input = useRef<HTMLInputElement>(null)
  const errorId = useId()
  const isNewFile = entryType === "file" && mode === "create"
  /** Stands behind the name that is typed, until that brings one of its own. */
  const suggestedEnding = useRef(isNewFile ? value.slice(findNameRange(value)[1]) : "")
  useEffect(() => {
    // The menu that has led here gives the focus back first.
    const frame = requestAnimationFrame(() => {
      const { current } = input
      current?.focus()
      current?.setSelectionRange(...findNameRange(current.value))
    })
    return () => cancelAnimationFrame(frame)
  }, [])
  const press = (event: KeyboardEvent): void => {
    // The tree has keys of its own.
    event.stopPropagation()
    if (event.nativeEvent.isComposing) return
    if (event.key === "Enter") onApply(true)
    if (event.key === "Escape") onCancel()
  }
  const type = (typed: string): void => {
    const ending = suggestedEnding.current
    const name = typed.endsWith(ending) ? typed.slice(0, typed.length - ending.length) : typed
    const hasOwnEnding = name.includes(".", name.lastIndexOf("/") + 1)
    if (hasOwnEnding) suggestedEnding.current = ""
    onChange(hasOwnEnding ? name : typed)
  }
  const label = entryType === "directory" ? "folder_path" : isNewFile ? "file_path" : "file_name"
  return (
    // The tree's menu is not for the field.
    <div className="min-w-0 flex-1" onContextMenu={(event) => event.stopPropagation()}>
      <SivoInput
        ref={input}
        value={value}
        spellCheck={false}
        autoComplete="off"
        aria-label={t(label)}
        aria-invalid={error !== undefined}
        aria-describedby={error && errorId}
        onChange={(event) => type(event.currentTarget.value)}
        onKeyDown={press}
        onBlur={(event) => {
          // Another window may have come to the front: then the field stays.
          if (document.activeElement !== event.currentTarget) onApply(false)
        }}
      />
      {error && (
        <SivoTypographyP id={errorId} role="alert" size="xs" className="px-2.25 py-1 text-danger">
          {t(`errors.${error}`)}
        </SivoTypographyP>
      )}
    </div>
  )
}

/** The last name of a path without its ending: what is typed over most often. */
function findNameRange(path: string): [start: number, end: number] {
  const start = path.lastIndexOf("/") + 1
  const dot = path.lastIndexOf(".")
  return [start, dot > start ? dot : path.length]
}
