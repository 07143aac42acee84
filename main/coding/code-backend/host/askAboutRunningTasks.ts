/*
 * Shows one message box about tasks, commands and programs, and turns the index of the pressed
 * button into "leave", "stop" or "cancel". The possible answers are put in order first, and both
 * the button texts and the reading of the result depend on that order. A section of the detail
 * appears only when it has entries.
 */
import type { App } from "#desktop-shell"
import { clampLine } from "#shared/helpers/values/clampLine.ts"
import { translate } from "../../../base/texts/index.ts"
import type { QuitGuardOptions } from "./QuitGuard.ts"

const MAX_NAMED_TASKS = 5
/** In UTF-16 units. The answers must stay on the screen. */
const MAX_TITLE_LENGTH = 80

/** Asks what becomes of the tasks that still run, and of programs that end with them. */
export const askAboutRunningTasks =
  (
    app: Pick<App, "focusedWindow" | "showMessageBox" | "windows">
  ): QuitGuardOptions["askAboutRunningTasks"] =>
  async (sessions, { leaving, programs, commands }) => {
    const hasTasks = sessions.length > 0
    const tasks = sessions.map(({ title }) => title ?? "")
    // With tasks the indexes are 0 leave, 1 stop, 2 cancel; without them 0 stop, 1 cancel. Cancel
    // must stay last, because cancelButton is set to the last index.
    const answers = [...(hasTasks ? (["leave"] as const) : []), "stop", "cancel"] as const
    const answer = await app.showMessageBox(app.focusedWindow ?? app.windows[0] ?? null, {
      type: "question",
      title: translate("codeTasks.runningTitle"),
      message: hasTasks
        ? translate("codeTasks.running", { count: sessions.length })
        : translate("codeTasks.programs", { count: programs.length }),
      detail: [
        ...(hasTasks ? [...list(tasks), translate(`codeTasks.${leaving}.detail`)] : []),
        ...(commands.length > 0 ? [translate("codeTasks.beginAnew"), ...list(commands)] : []),
        ...(programs.length > 0 ? [translate("codeTasks.programsEnd"), ...list(programs)] : [])
      ].join("\n"),
      buttons: answers.map((kind) =>
        translate(kind === "cancel" ? "codeTasks.cancel" : `codeTasks.${leaving}.${kind}`)
      ),
      defaultButton: 0,
      cancelButton: answers.length - 1
    })
    // An index that matches no button counts as cancel, so it stops nothing.
    return answers[answer] ?? "cancel"
  }

/**
 * A name that clamps to an empty text gets the untitled one, so null titles can arrive here as "".
 */
const list = (names: readonly string[]): string[] =>
  names
    .slice(0, MAX_NAMED_TASKS)
    .map((name) => `• ${clampLine(name, MAX_TITLE_LENGTH) || translate("codeTasks.untitled")}`)
