import { TRPCError } from "@trpc/server"
import type { Notification } from "#shared/service/code/notifications.ts"
import type { CodeNotificationRelay } from "./CodeNotificationRelay.ts"

let running: CodeNotificationRelay | null = null

/** Offers the relay to all who follow the cloud. Another account needs another one. */
export function installCodeNotificationRelay(relay: CodeNotificationRelay | null): void {
  running?.close()
  running = relay
}

/** What the cloud tells of its sessions. It ends with the signal, or with an error after a gap. */
export const streamCodeNotifications = (signal: AbortSignal): AsyncIterable<Notification> =>
  running?.stream(signal) ?? notRunning()

// oxlint-disable-next-line require-yield
async function* notRunning(): AsyncGenerator<Notification, void> {
  const message = "Code cloud notifications not running yet"
  throw new TRPCError({ code: "SERVICE_UNAVAILABLE", message })
}
