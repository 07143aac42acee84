/*
 * Shows a dropdown menu at a point of the window and lets its items act on one terminal view. The
 * menu holds no open state of its own: it is open as long as it is rendered, and the parent takes
 * it away when `onClose` is called. An invisible element of no size serves as the trigger, so that
 * the menu has something to align to.
 */
import { terminalModule } from "#shared/desktop/modules/index.ts"
import {
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuShortcut,
  SivoDropdownMenuTrigger
} from "../../../base/design-system/index.ts"
import { useOskaModule } from "../../dock/index.ts"
import type { TerminalView } from "../view/TerminalView.ts"
import type { MenuPlace } from "./useTerminalPanel.ts"

export interface TerminalMenuProps {
  readonly view: TerminalView
  /**
   * Counted from the corner of the window, because the trigger has a `fixed` position.
   */
  readonly place: MenuPlace
  readonly onClose: () => void
}

/** At the pointer, over a terminal. */
export function TerminalMenu({ view, place: { x, y }, onClose }: TerminalMenuProps) {
  const { t } = useOskaModule(terminalModule)
  // Only a label, which agrees with the default bindings: Ctrl+Shift+C and V are bound outside
  // macOS, where the system's own keys do the work.
  const keys = view.client.platform === "macos" ? "⌘" : "Ctrl+Shift+"
  return (
    <SivoDropdownMenu open onOpenChange={onClose}>
      <SivoDropdownMenuTrigger asChild>
        <span aria-hidden className="fixed size-0" style={{ left: x, top: y }} />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent
        aria-label={t("menu_label")}
        onCloseAutoFocus={(event) => {
          // Without this the focus would go by default to the trigger, which is an empty span, and
          // typing would not reach the shell.
          event.preventDefault()
          view.focus()
        }}
      >
        <SivoDropdownMenuItem disabled={view.selection.text === ""} onClick={view.copy}>
          {t("copy")}
          <SivoDropdownMenuShortcut>{keys}C</SivoDropdownMenuShortcut>
        </SivoDropdownMenuItem>
        <SivoDropdownMenuItem onClick={view.paste}>
          {t("paste")}
          <SivoDropdownMenuShortcut>{keys}V</SivoDropdownMenuShortcut>
        </SivoDropdownMenuItem>
        <SivoDropdownMenuItem onClick={() => view.selection.selectAll()}>
          {t("select_all")}
        </SivoDropdownMenuItem>
        <SivoDropdownMenuSeparator />
        <SivoDropdownMenuItem onClick={() => view.clear()}>{t("clear")}</SivoDropdownMenuItem>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
