/*
 * Shows the state of an update check as one toast that changes in place. The state picks the kind
 * of toast and how long it stays, and `describe` picks the words. Idle takes the toast away, while
 * checking, downloading and ready hold it until the state changes or it is dismissed.
 */
import type { UpdateCheckState } from "#shared/desktop/updates/states.ts"
import { toast } from "../../../../base/design-system/index.ts"
import type { useTranslations } from "../../../../base/i18n/index.ts"
import { logFailure } from "../../../../base/telemetry/index.ts"

type Translate = ReturnType<typeof useTranslations<"updateCheck">>

/**
 * Shared by each call, so a new state replaces the toast before it instead of stacking a second
 * one.
 */
const id = "update-check"

/** How long a result stays: it takes the place of a notice that stays for as long as it is true. */
const RESULT_DURATION_MS = 6000

export function showUpdateCheck(
  check: UpdateCheckState,
  t: Translate,
  restart: () => Promise<unknown>
): void {
  const text = describe(check, t)
  switch (check.status) {
    case "idle":
      toast.dismiss(id)
      break
    case "checking":
    case "downloading":
      toast.loading(text, { id, duration: Infinity, dismissible: true })
      break
    case "ready": {
      // A failed restart ends in `warn`; without the catch it would be an unhandled rejection.
      const action = { children: t("restart"), onClick: () => void restart().catch(warn) }
      toast.success({ title: text, actions: [action] }, { id, duration: Infinity })
      break
    }
    case "failed":
      toast.error(text, { id, duration: RESULT_DURATION_MS })
      break
    default:
      toast.info(text, { id, duration: RESULT_DURATION_MS })
  }
}

const statusKeys = {
  idle: "idle",
  checking: "checking",
  recording: "recording",
  "up-to-date": "upToDate"
} as const

/**
 * The states without data of their own fall through to `statusKeys`.
 */
export function describe(check: UpdateCheckState, t: Translate): string {
  switch (check.status) {
    case "downloading":
      // 41.6 is shown as 42.
      return t("downloading", { percent: Math.round(check.percent) })
    case "ready":
      return t("ready", { version: check.version })
    case "failed":
      return t(check.offline ? "offline" : "failed")
    case "unavailable":
      return t(check.opened ? "downloadOpened" : "downloadFailed")
    default:
      return t(statusKeys[check.status])
  }
}

const warn = (cause: unknown): void => logFailure("The update was not installed", { cause })
