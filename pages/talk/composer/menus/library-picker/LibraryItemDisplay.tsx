/*
 * Lays out a library as a row: book icon, name, and a chevron when the row leads further. It only
 * displays; pressing and choosing belong to whatever wraps it, as LibraryPicker does with a
 * command item.
 */
import { cn, IconBook, IconChevronRightSm } from "../../../../base/design-system/index.ts"
import { SelectionLayoutDisplay } from "./ChatInputPanel.tsx"
import { LabelPlaceholder } from "./LabelPlaceholder.tsx"

/**
 * Hidden from screen readers, because the label beside it already says what the row is.
 */
export const LibraryIcon = ({ placeholder = false }: { readonly placeholder?: boolean }) => (
  <IconBook
    aria-hidden
    size={16}
    className={cn("shrink-0 text-muted", placeholder && "opacity-50")}
  />
)

export interface LibraryItemDisplayProps {
  readonly label: string
  readonly disabled?: boolean | undefined
  /** The library is still to come. */
  readonly placeholder?: boolean | undefined
  readonly className?: string | undefined
  /** "browse": the row leads into the library. */
  readonly mode?: "select" | "browse" | undefined
}

export function LibraryItemDisplay({
  label,
  disabled = false,
  placeholder = false,
  className,
  mode = "select"
}: LibraryItemDisplayProps) {
  // A placeholder is drawn faint even when `disabled` is false. Its label is then ignored for a
  // skeleton bar, so callers may pass an empty one.
  return (
    <SelectionLayoutDisplay disabled={disabled || placeholder} className={className}>
      <LibraryIcon placeholder={placeholder} />
      <span className="min-w-0 flex-1 truncate">{placeholder ? <LabelPlaceholder /> : label}</span>
      {mode === "browse" && (
        <IconChevronRightSm aria-hidden size={14} className="shrink-0 text-subtle" />
      )}
    </SelectionLayoutDisplay>
  )
}
