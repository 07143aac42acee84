import { SettingsStore } from "../../../base/settings/index.ts"

/**
 * The chats whose workspaces reach this computer, on disk: their answers wait for it, and only the next start
 * of the app can tell them that nobody comes.
 */
export class OpenBridgeChats {
  /** Those that the last run of the app has left behind. */
  readonly left: readonly string[]
  readonly #file: SettingsStore
  #kept = ""

  constructor(path: string) {
    this.#file = new SettingsStore(path)
    const stored = this.#file.getSetting("chatIds")
    this.left = Array.isArray(stored) ? stored.filter((id) => typeof id === "string") : []
    if (this.left.length > 0) this.#file.setSetting("chatIds", [])
  }

  keep(chatIds: readonly string[]): void {
    const kept = JSON.stringify(chatIds)
    if (kept === this.#kept) return
    this.#kept = kept
    this.#file.setSetting("chatIds", chatIds)
  }
}
