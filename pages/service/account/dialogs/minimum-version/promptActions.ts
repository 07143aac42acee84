import type { DialogStatus, MinimumVersionState } from "#shared/desktop/updates/states.ts"

export type PromptState = NonNullable<MinimumVersionState>
export type PromptAction = keyof typeof promptCommands

/** What each button of the dialog asks of the main process. */
export const promptCommands = {
  quit: "updates.quit",
  later: "updates.dismiss",
  update: "updates.check",
  retry: "updates.check",
  restart: "updates.install"
} as const

const nextSteps: Partial<Record<DialogStatus["status"], PromptAction>> = {
  outdated: "update",
  "no-update": "retry",
  failed: "retry",
  ready: "restart"
}

/** The last one is what most people want. */
export function promptActions({ reason, dialog }: PromptState): readonly PromptAction[] {
  // With a version that the service does not answer there is nothing to go on with.
  const leave = reason === "outdated" ? "quit" : "later"
  const next = nextSteps[dialog.status]
  return next ? [leave, next] : [leave]
}

/** Why the user has no new version yet; null while there is hope. */
export function failureReason(dialog: DialogStatus): string | null {
  if (dialog.status === "no-update") return "no_update"
  if (dialog.status !== "failed") return null
  return dialog.download ? "download" : "check"
}
