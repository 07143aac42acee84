/*
 * Offers cut, copy and paste in a menu and runs the chosen one in a second step. Choosing only
 * stores the command; runChosen takes it out and runs it, so it has to be called after the choice.
 */
import { useRef } from "react"
import {
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { type ClipboardCommand, runClipboardCommand } from "./runClipboardCommand.ts"

const COMMANDS: readonly ClipboardCommand[] = ["cut", "copy", "paste"]

interface ClipboardMenuItemsProps {
  readonly onChoose: (command: ClipboardCommand) => void
  /** Something is there to be copied. */
  readonly canCopy: boolean
}

export function ClipboardMenuItems({ onChoose, canCopy }: ClipboardMenuItemsProps) {
  const t = useTranslations("SlideClipboard.commands")
  return (
    <>
      {COMMANDS.map((command) => (
        <SivoDropdownMenuItem
          key={command}
          disabled={command !== "paste" && !canCopy}
          onSelect={() => onChoose(command)}
        >
          {t(command)}
        </SivoDropdownMenuItem>
      ))}
      <SivoDropdownMenuSeparator />
    </>
  )
}

/** The commands are for where the focus is, so they wait until the menu has given it back. */
export function useChosenClipboardCommand() {
  const t = useTranslations("SlideClipboard")
  // A ref rather than state: nothing drawn depends on it, and runChosen reads the newest choice
  // without a render between.
  const chosen = useRef<ClipboardCommand | null>(null)
  const runChosen = async (): Promise<void> => {
    const command = chosen.current
    // Cleared before the command runs, so closing the menu later without a choice doesn't repeat
    // it.
    chosen.current = null
    try {
      if (command) await runClipboardCommand(command)
    } catch {
      // A failed command ends in this notice instead of rejecting the promise.
      toast.warning(t("clipboard_read_failed"))
    }
  }
  const choose = (command: ClipboardCommand): void => {
    chosen.current = command
  }
  return { choose, runChosen }
}
