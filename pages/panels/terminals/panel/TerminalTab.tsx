/*
 * Holds back a terminal until its tab is first visible, then keeps it mounted. `useTerminalPanel`
 * supplies the state and the ref callback for the element of the terminal, and `Screen` lays the
 * link hint, the failure message and the menu around that element. The key boundary encloses them
 * all and reserves Ctrl with a letter while the focus is on the emulator.
 */
import { useRef, useState } from "react"
import { terminalBoundary } from "#shared/desktop/keybindings/index.ts"
import { TerminalError, terminalModule } from "#shared/desktop/modules/index.ts"
import { SivoButton, SivoTypographyP } from "../../../base/design-system/index.ts"
import {
  SivoKeybindingBoundary,
  useCommandBindingSources,
  useKeyNames
} from "../../../base/keybindings/index.ts"
import { useOskaModule, usePanel } from "../../dock/index.ts"
import { keysOfShells } from "../keys/keysOfShells.ts"
import { TerminalMenu } from "./TerminalMenu.tsx"
import { useTerminalPanel } from "./useTerminalPanel.ts"

/** One shell. It starts when its tab is seen for the first time. */
export function TerminalTab() {
  const { visible } = usePanel()
  const [wasSeen, setWasSeen] = useState(visible)
  // Set during render, so React renders again at once without showing the empty state. It never
  // goes back to false: hiding the tab leaves `Screen` and its state in place. The check of
  // `wasSeen` keeps this from looping.
  if (visible && !wasSeen) setWasSeen(true)
  return wasSeen ? <Screen /> : null
}

function Screen() {
  // The outer element, which also contains the hint and the failure message. The terminal itself
  // gets the inner one through `attach`.
  const boundaryRef = useRef<HTMLDivElement>(null)
  const { attach, view, failure, retry, link, menuPlace, closeMenu } = useTerminalPanel(boundaryRef)
  return (
    <SivoKeybindingBoundary boundary={terminalBoundary} reservedWhen={keysOfShells} asChild>
      <div ref={boundaryRef} className="relative size-full">
        <div ref={attach} className="size-full" />
        {link !== null && <LinkHint target={link} />}
        {failure !== null && <Failure error={failure} onRetry={retry} />}
        {view && menuPlace && <TerminalMenu view={view} place={menuPlace} onClose={closeMenu} />}
      </div>
    </SivoKeybindingBoundary>
  )
}

/** The text of a link may name another address than the one that it opens. */
function LinkHint({ target }: { readonly target: string }) {
  const { t } = useOskaModule(terminalModule)
  const { platform } = useCommandBindingSources().keymap
  const nameKeys = useKeyNames()
  // The hint covers the lower left corner of the terminal, so it lets the pointer through to the
  // text below. `dir` keeps an address in reading order on a page that runs from right to left.
  return (
    <p
      role="status"
      dir="ltr"
      className="pointer-events-none absolute bottom-0 left-0 z-20 max-w-full truncate rounded-tr-lg bg-overlay px-2 py-1 text-ui-xs text-default"
    >
      {t("link_hint", { key: platform === "macos" ? "⌘" : nameKeys("Ctrl"), target })}
    </p>
  )
}

interface FailureProps {
  readonly error: unknown
  readonly onRetry: () => void
}

/**
 * These codes are also the names of their translations. Any other code gets the general
 * `open_failed` text, so a new one needs both an entry here and a translation.
 */
const explained = new Set(["session_unavailable", "shell_unavailable", "start_failed"])

function Failure({ error, onRetry }: FailureProps) {
  const { t } = useOskaModule(terminalModule)
  const code = error instanceof TerminalError ? error.code : ""
  return (
    <div className="absolute inset-0 z-20 flex flex-col items-center justify-center gap-3 bg-default p-6 text-center">
      <SivoTypographyP size="sm" variant="muted" role="alert">
        {t(explained.has(code) ? code : "open_failed")}
      </SivoTypographyP>
      <SivoButton variant="secondary" size="sm" onClick={onRetry}>
        {t("retry")}
      </SivoButton>
    </div>
  )
}
