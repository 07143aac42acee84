import type { App } from "#desktop-shell"
import { clampLine } from "#shared/helpers/values/clampLine.ts"
import { translate } from "../../../base/texts/index.ts"
import type { QuitGuardOptions } from "./QuitGuard.ts"

const MAX_NAMED_TASKS = 5
/** In UTF-16 units. The answers must stay on the screen. */
const MAX_TITLE_LENGTH = 80

/** Asks what becomes of the tasks that still run. */
export const askAboutRunningTasks =
  (
    app: Pick<App, "focusedWindow" | "showMessageBox" | "windows">
  ): QuitGuardOptions["askAboutRunningTasks"] =>
  async (sessions, leaving) => {
    const names = sessions
      .slice(0, MAX_NAMED_TASKS)
      .map(
        ({ title }) =>
          `• ${clampLine(title ?? "", MAX_TITLE_LENGTH) || translate("codeTasks.untitled")}`
      )
    const answers = ["leave", "stop", "cancel"] as const
    const answer = await app.showMessageBox(app.focusedWindow ?? app.windows[0] ?? null, {
      type: "question",
      title: translate("codeTasks.runningTitle"),
      message: translate("codeTasks.running", { count: sessions.length }),
      detail: [...names, translate(`codeTasks.${leaving}.detail`)].join("\n"),
      buttons: [
        translate(`codeTasks.${leaving}.leave`),
        translate(`codeTasks.${leaving}.stop`),
        translate("codeTasks.cancel")
      ],
      defaultButton: 0,
      cancelButton: 2
    })
    return answers[answer] ?? "cancel"
  }
