import type { SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import { findSivoFocusedKeybindingBoundaries, type FocusedBoundary } from "./boundaryMarks.ts"

export interface CommandHandler {
  readonly keybinding: SivoKeybinding
  readonly enabled: boolean
  readonly handler: () => void
  /** The region to which the handler belongs, such as one of several panels. */
  readonly boundaryRef?: { readonly current: Element | null } | undefined
}

/** Whether the focus is where the handler may run. */
function canRunHandler(
  command: SivoKeybinding,
  { boundaryRef }: CommandHandler,
  focusedBoundaries: readonly FocusedBoundary[]
): boolean {
  const focusedElementOf = (boundaryId: string | undefined) =>
    focusedBoundaries.find(({ boundary }) => boundary.id === boundaryId)?.element
  const around = findSivoFocusedKeybindingBoundaries(boundaryRef?.current)
  const own = around.find(({ boundary }) => boundary.id === command.boundary?.id)
  if (own && own.element !== focusedElementOf(own.boundary.id)) return false
  return around.every(
    ({ boundary, element }) =>
      !boundary.exclusive ||
      focusedBoundaries.some((focused) => focused.element === element) ||
      focusedElementOf(boundary.id) === undefined
  )
}

/**
 * The handler that runs: one of the innermost focused region, then one whose region holds the focus, then one
 * for the whole page. Of several it is the one that came last.
 */
export function selectHandler(
  { command, handlers }: { command: SivoKeybinding; handlers: readonly CommandHandler[] },
  focusedBoundaries: readonly FocusedBoundary[]
): CommandHandler | undefined {
  const kept = handlers.filter(
    (handler) => handler.enabled && canRunHandler(command, handler, focusedBoundaries)
  )
  for (const { element } of focusedBoundaries) {
    const own = kept.findLast(({ boundaryRef }) => boundaryRef?.current === element)
    if (own) return own
  }
  const { activeElement } = document
  return (
    kept.findLast(({ boundaryRef }) => boundaryRef?.current?.contains(activeElement)) ??
    kept.findLast(({ boundaryRef }) => !boundaryRef) ??
    kept.at(-1)
  )
}
