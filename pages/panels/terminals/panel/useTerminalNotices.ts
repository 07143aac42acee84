/*
 * Builds the warnings and the paste question that a terminal shows outside its own screen. The
 * hook returns plain functions, which the tab's hook passes on to the terminal or calls itself
 * when a join or an exit is reported. The set of ids lives at module level, so it outlasts an
 * unmount of the page.
 */
import { terminalModule, type TerminalReplay } from "#shared/desktop/modules/index.ts"
import {
  copyTextToClipboard,
  toast,
  useSivoConfirmDialog
} from "../../../base/design-system/index.ts"
import { useOskaModule } from "../../dock/index.ts"
import type { TerminalPanel } from "../view/TerminalPanel.ts"

/** Each terminal tells it once, however often its page opens. */
const toldOfMissingFolder = new Set<string>()

/** What a terminal says and asks beside its screen. */
export function useTerminalNotices() {
  const { t } = useOskaModule(terminalModule)
  const { confirm } = useSivoConfirmDialog()
  const onPrefillRejected: TerminalPanel["onPrefillRejected"] = ({ command, reason }) => {
    const isLate = reason === "timed-out"
    toast.warning({
      title: t(isLate ? "prefill_timed_out" : "prefill_bracketed_paste_unsupported"),
      actions: [
        {
          children: t("prefill_copy_command"),
          onClick: () => void copyTextToClipboard(command)
        }
      ]
    })
  }
  // Trailing blanks and breaks are cut before counting, and a CRLF pair is one break:
  // "ls\r\npwd\n" counts as 2 lines. The paste goes on only through the confirm button's `goOn`.
  const askToRunLines: TerminalPanel["askToRunLines"] = (text, goOn) =>
    confirm({
      title: t("run_lines_title", { count: text.trimEnd().split(/\r\n?|\n/).length }),
      description: t("run_lines_description"),
      confirm: { label: t("paste"), onClick: goOn }
    })
  const tellMissingFolder = (id: string, { missingFolder }: TerminalReplay): void => {
    if (missingFolder === undefined || toldOfMissingFolder.has(id)) return
    toldOfMissingFolder.add(id)
    toast.warning(t("folder_missing", { folder: missingFolder }))
  }
  const tellShellEnded = (): void => void toast.warning(t("shell_ended"))
  return { onPrefillRejected, askToRunLines, tellMissingFolder, tellShellEnded }
}
