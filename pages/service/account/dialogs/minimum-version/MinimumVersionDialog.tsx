/*
 * Shows the state of a needed or failed update in an alert dialog and sends the user's choice to
 * the main process. `promptActions` picks the buttons from the state, and `run` tracks a press and
 * sends the command that belongs to it. The outcome does not come back through `run`: it arrives
 * as a new `state` from the parent, which changes text and buttons. Failures found in that state
 * are tracked apart from the presses.
 */
import { useEffect, useRef } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { UpdateRpcs } from "#shared/desktop/updates/rpc.ts"
import {
  SivoAlertDialog,
  SivoAlertDialogContent,
  SivoAlertDialogDescription,
  SivoAlertDialogFooter,
  SivoAlertDialogHeader,
  SivoAlertDialogTitle,
  SivoButton
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useRpcRuntime } from "../../../../base/rpc/index.ts"
import { logFailure, track } from "../../../../base/telemetry/index.ts"
import {
  failureReason,
  promptActions,
  promptCommands,
  type PromptAction,
  type PromptState
} from "./promptActions.ts"

export interface MinimumVersionDialogProps {
  readonly state: PromptState
}

/** Stands over the app while its service does not answer this version, or an update did not arrive. */
export function MinimumVersionDialog({ state }: MinimumVersionDialogProps) {
  const t = useTranslations("minimumVersion")
  const runtime = useRpcRuntime<typeof UpdateRpcs>()
  useReportedFailure(state)
  const run = async (action: PromptAction): Promise<void> => {
    // Tracked before the command is sent, so a press counts even if the command fails, and with
    // the status that the user saw when pressing.
    track(TrackingEventName.DESKTOP_UPDATE_PROMPT_CLICKED, {
      ...versionFields(state),
      action,
      dialog_status: state.dialog.status
    })
    const command = promptCommands[action]
    try {
      await runtime.command(command)
    } catch (cause) {
      // Caught here because the buttons do not wait for `run`. The dialog stays as it is, and the
      // button can be pressed again.
      logFailure("Minimum version command failed", { cause, command })
    }
  }
  const actions = promptActions(state)
  // Only the "outdated" state carries versions. For "download-failed" this is false, and the
  // sentence about them is left out.
  const versions = state.reason === "outdated" && {
    currentVersion: state.currentVersion,
    minimumVersion: state.minimumVersion
  }
  // `open` is fixed and no handler for closing is given, so Escape does not close it. It goes when
  // the parent no longer renders it.
  return (
    <SivoAlertDialog open>
      <SivoAlertDialogContent>
        <SivoAlertDialogHeader>
          <SivoAlertDialogTitle>{t(`title.${state.reason}`)}</SivoAlertDialogTitle>
          <SivoAlertDialogDescription>
            {versions && `${t("outdated", versions)} `}
            <span aria-live="polite">{describeStatus(state, t)}</span>
          </SivoAlertDialogDescription>
        </SivoAlertDialogHeader>
        <SivoAlertDialogFooter>
          {actions.map((action, place) => (
            <SivoButton
              key={action}
              variant={place === actions.length - 1 ? "primary" : "secondary"}
              onClick={() => void run(action)}
            >
              {t(`action.${action}`)}
            </SivoButton>
          ))}
        </SivoAlertDialogFooter>
      </SivoAlertDialogContent>
    </SivoAlertDialog>
  )
}

function describeStatus(
  { dialog }: PromptState,
  t: ReturnType<typeof useTranslations<"minimumVersion">>
): string {
  // "failed" has two texts, one for a download that broke off and one for the rest, so it cannot
  // use the general key below.
  if (dialog.status === "failed") return t(dialog.download ? "status.download" : "status.failed")
  return dialog.status === "downloading"
    ? t("status.downloading", { percent: Math.round(dialog.percent) })
    : t(`status.${dialog.status}`)
}

/** Reports each failure once, however often the dialog is told of it. */
function useReportedFailure(state: PromptState): void {
  const reported = useRef<string>(null)
  const reason = failureReason(state.dialog)
  useEffect(() => {
    // `state` is a dependency, so the effect runs for each new state object, and the ref is what
    // stops repeats. Two states in a row with a failed download both give "download", and the
    // second returns here.
    if (reason === null || reported.current === reason) return
    reported.current = reason
    track(TrackingEventName.DESKTOP_UPDATE_PROMPT_DONE, {
      ...versionFields(state),
      status: "error",
      error_type: reason
    })
  }, [reason, state])
}

const versionFields = (state: PromptState) =>
  state.reason === "outdated"
    ? { current_version: state.currentVersion, minimum_version: state.minimumVersion }
    : {}
