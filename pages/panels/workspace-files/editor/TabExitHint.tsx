import { SivoTypographySpan } from "../../../base/design-system/index.ts"

/** The editor's own. */
export const tabExitKeys = navigator.userAgent.includes("Macintosh") ? "⌃⇧M" : "Ctrl+M"

export interface TabExitHintProps {
  readonly hint: string
  readonly isShown: boolean
}

/**
 * Tells under an editor how the keyboard leaves it, since Tab indents there. It always has its place, so that
 * nothing moves. The editor itself tells it to who does not see this.
 */
export function TabExitHint({ hint, isShown }: TabExitHintProps) {
  return (
    <div aria-hidden className="flex min-h-6 items-center border-t border-default px-3">
      {isShown && (
        <SivoTypographySpan size="xs" variant="muted" className="truncate">
          {hint}
        </SivoTypographySpan>
      )}
    </div>
  )
}
