/*
 * Shows the running sessions in a message box and turns the pressed button into the quit guard's
 * answer.
 */
import type { App } from "#desktop-shell"
import { translate } from "../../../desktop/shell/index.ts"
import type { QuitGuardOptions } from "./QuitGuard.ts"

const MAX_NAMED_TASKS = 5

/** Asks what becomes of the tasks that still run. */
export const askAboutRunningTasks =
  (
    app: Pick<App, "focusedWindow" | "showMessageBox" | "windows">
  ): QuitGuardOptions["askAboutRunningTasks"] =>
  async (sessions) => {
    // With 7 sessions the message counts 7, but only the first 5 are named.
    const names = sessions
      .slice(0, MAX_NAMED_TASKS)
      .map(({ title }) => `• ${title || translate("codeTasks.untitled")}`)
    // The order carries meaning: buttons are made from it and the result is an index into it.
    // Index 0 is the default button and index 2 the cancel button, so they must move together.
    const answers = ["leave", "stop", "cancel"] as const
    const answer = await app.showMessageBox(app.focusedWindow ?? app.windows[0] ?? null, {
      type: "question",
      title: translate("codeTasks.runningTitle"),
      message: translate("codeTasks.running", { count: sessions.length }),
      detail: [...names, translate("codeTasks.runningDetail")].join("\n"),
      buttons: answers.map((choice) => translate(`codeTasks.${choice}`)),
      defaultButton: 0,
      cancelButton: 2
    })
    // An index outside the list counts as cancel, so nothing is stopped without a choice.
    return answers[answer] ?? "cancel"
  }
