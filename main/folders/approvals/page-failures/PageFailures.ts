/*
 * Logs failed page actions and sends an event for each logged one, at most once a minute for the
 * same action and code. `report` leaves that decision to `startLine` and keeps the windows it
 * returns for the next call.
 */
import type { PageFailure } from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import { type Logger, toShareableCode } from "../../../base/telemetry/index.ts"
import type { DesktopFolderAccessDebugEvents } from "../../folder-access/index.ts"
import { type LineWindows, startLine } from "./startLine.ts"

/** Notes what pages tried with folders and prompts in vain. */
export class PageFailures {
  #log: Logger
  #events: Pick<DesktopFolderAccessDebugEvents, "send">
  #windows: LineWindows = new Map()

  constructor({
    log,
    events
  }: {
    readonly log: Logger
    readonly events: Pick<DesktopFolderAccessDebugEvents, "send">
  }) {
    this.#log = log
    this.#events = events
  }

  report({ action, code: pageCode, chatId }: PageFailure): void {
    const code = toShareableCode(pageCode)
    const now = Date.now()
    // The chat is not part of the key, so the same failure in two chats shares one window.
    const key = `${action}:${code}`
    const { windows, suppressedCount } = startLine({ windows: this.#windows, key, now })
    // Kept before the early return, or the failures held back would go uncounted.
    this.#windows = windows
    if (suppressedCount === null) return
    this.#log.warn("Work page action failed", {
      action,
      code,
      ...(chatId !== undefined && { chatId }),
      ...(suppressedCount > 0 && { suppressedCount })
    })
    this.#events.send({
      failure: "page_action",
      action,
      error_code: code,
      ...(chatId !== undefined && { chat_id: chatId })
    })
  }
}
