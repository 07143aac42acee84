/*
 * Reads and writes two user preferences through the settings store it is given. It keeps no copy,
 * so a changed value counts at the next read.
 */
import { quitChoices, type QuitChoice } from "#shared/desktop/code-settings/rpc.ts"
import type { SettingsStore } from "../../../base/settings/index.ts"

const KEEP_AWAKE = "codeKeepAwake"
const QUIT_RUNNING_TASKS = "codeQuitRunningTasks"

/** What the user wants of agents on this machine. */
export class CodeSettings {
  readonly #settings: Pick<SettingsStore, "getSetting" | "setSetting">

  constructor(settings: Pick<SettingsStore, "getSetting" | "setSetting">) {
    this.#settings = settings
  }

  keepsAwake(): boolean {
    return this.#settings.getSetting(KEEP_AWAKE) === true
  }
  setKeepAwake(enabled: boolean): void {
    this.#settings.setSetting(KEEP_AWAKE, enabled)
  }

  getCodeQuitRunningTasks(): QuitChoice {
    const stored = this.#settings.getSetting(QUIT_RUNNING_TASKS)
    // Nothing stored, or a value that is not among `quitChoices`, reads as "ask".
    return quitChoices.find((choice) => choice === stored) ?? "ask"
  }
  setQuitRunningTasks(choice: QuitChoice): void {
    this.#settings.setSetting(QUIT_RUNNING_TASKS, choice)
  }
}
